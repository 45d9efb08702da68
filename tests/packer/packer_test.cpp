#include "packer/pack.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/draw/particle_effects.h"
#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "engine/record/json.h"
#include "packer/checks.h"
#include "sim/core/predefined_save.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/tables/all_rows.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/configurator.h"
#include "support/expected_log.h"

namespace packer_test {

namespace fs = std::filesystem;
using testing::Contains;
using testing::HasSubstr;

using Files = std::map<std::string, std::string>;

// All parameters, with the simplest valid values.
std::string PlainParameters() {
    std::string text = R"({ "TREE_REPLACEMENT_CONFIG": "2x2x1", )";
    for (const TableColumn& column : ParametersType().columns) {
        const CellKind kind = column.type->kind;
        const char* value = kind == CellKind::List ? "[]" : kind == CellKind::Text ? R"("")" : "1";
        if (column.name.ends_with("_ID")) value = "-1";
        if (column.name != "TREE_REPLACEMENT_CONFIG") text += fmt::format(R"("{}": {}, )", column.name, value);
    }
    return text + "}";
}

std::string Cubes(std::initializer_list<std::string_view> names) {
    std::string models;
    for (const std::string_view name : names)
        models += fmt::format(R"("{}": [{{ "box": [1, 1, 1], "color": "red" }}],)", name);
    return "{" + models + "}";
}

// A small set of valid content files. Tests replace some of them, or add others.
const Files Sound = {
    {"tables/param_config.json", PlainParameters()},
    {"tables/resource_config.json", R"([{ "key": "wood" }, { "key": "population" }, { "key": "ink" }])"},
    {"tables/building_config.json", R"([
        // The rows need not be sorted by id.
        { "id": 0, "key": "headquarter_0", "building_type": "HEADQUARTER", "width": 4, "health_max": 100,
          "resource_modification_list": { "wood": 5 }, "capacity_modification_list": { "wood": 50 } },
        { "id": 20, "key": "headquarter_1", "like": "headquarter_0", "resource_modification_list": { "wood": -20 } },
        { "id": 1, "key": "tower", "building_type": "ATTACK", "category_key": "defence" },
    ])"},
    {"tables/defence_tower_config.json", R"([{ "building_key": "tower", "count_list": [2, 3], "tag_1": "watch" }])"},
    {"tables/building_weapon_config.json", R"([{ "key": "tower_lv1", "weapon_key": "arrow" },
                                               { "key": "tower_lv2", "weapon_key": "bolt", "buffs": ["sharp"] }])"},
    {"tables/weapons_config.json",
     R"([{ "id": 0, "key": "arrow", "motion_speed": 1.25 }, { "id": 1, "key": "bolt" }])"},
    {"tables/game_buff_config.json", R"([{ "id": 0, "name": "sharp", "buff_key": "atk_rate", "param": "watch,0.1" }])"},
    {"tables/game_buff_desc_config.json", R"([{ "buff_key": "atk_rate", "loc_param_desc": ["fightunit_0", "ps_1"] }])"},
    {"tables/bond_tag_buff_config.json", R"([{ "id": 0, "tag": "watch", "count": 2, "buffs": ["sharp"] }])"},
    {"models/palette.json", R"({ "red": "#C05A3E" })"},
    {"models/tower.json", Cubes({"tower", "tower_final"})},
    {"models/town.json", Cubes({"headquarter_0",
                                "headquarter_1",
                                "rail_1x",
                                "rail_4x",
                                "building_damaged_x1",
                                "building_damaged_x4",
                                "puff",
                                "road_0_0",
                                "road_0_1",
                                "road_0_2",
                                "road_0_3",
                                "road_0_4",
                                "road_0_5",
                                "road_0_6",
                                "road_1_0",
                                "road_1_1",
                                "road_1_2",
                                "road_1_3",
                                "road_1_4",
                                "road_1_5",
                                "road_1_6"})},
    {"effects/layers.json", R"({ "puffs": { "model": "puff", "bursts": [{ "count": [2, 3] }], "radius": 2 } })"},
    {"effects/all.json", R"({ "smoke": [{ "use": "puffs", "lifetime": 4, "sizeOverLife": [[0, 1], [1, 3]] }] })"},
    {"texts/all.json", R"({
        "building_name_headquarter_0": ["Hall", "厅"], "building_intro_headquarter_0": ["A hall", "一座厅"],
        "building_roast_headquarter_0": ["Draughty", "漏风"], "building_roast_headquarter_1": ["Damp", "漏雨"],
        "building_name_headquarter_1": ["Keep", "堡"], "building_intro_headquarter_1": ["A keep", "一座堡"],
        "building_name_tower": ["Tower", "塔"], "building_intro_tower": ["A tower", "一座塔"],
        "building_roast_tower": ["Steep", "真陡"],
        "building_cata_": ["", ""], "building_cata_defence": ["Defence", "防守"],
        "resource_name_wood": ["Wood", "木材"], "resource_intro_wood": ["Burns", "能烧"],
        "resource_name_ink": ["Ink", "墨水"], "resource_intro_ink": ["Draws", "能画"],
        "resource_name_population": ["People", "人手"], "resource_intro_population": ["Eat", "吃饭"],
        "bond_tag_watch": ["Watch", "守夜"], "game_buff_desc_atk_rate": ["{PH}: {PH}", "{PH}：{PH}"] })"},
};

struct Packer : testing::Test {
    std::vector<std::string> Pack(const Files& changes = {}) {
        Files files = changes;
        files.insert(Sound.begin(), Sound.end());
        for (const auto& [name, text] : files) {
            fs::create_directories((folder / name).parent_path());
            std::ofstream(folder / name) << text;
        }
        return PackContent(folder.Path(), folder / "data");
    }

    const TemporaryFolder folder;
};

TEST_F(Packer, WritesWhatTheGameReads) {
    EXPECT_THAT(Pack(), testing::IsEmpty());
    Configurator tables;
    tables.Load(folder / "data/Common.json");
    const BuildingConfig* keep = tables.Get<BuildingConfig>().Find("headquarter_1");
    ASSERT_TRUE(keep);
    EXPECT_EQ(tables.Get<BuildingConfig>().At(0)->next, keep->id);
    EXPECT_EQ(keep->next, -1);
    EXPECT_EQ(keep->width, 4) << "taken from the row that it is like";
    EXPECT_EQ(keep->category_key, "no_build");
    EXPECT_THAT(keep->cap_config.capacity_modification_list, testing::ElementsAre(ResourceKeyPair{"wood", 50}));
    EXPECT_THAT(tables.Get<BuildingWeaponConfig>().Find("tower_lv2")->buffs, testing::ElementsAre(0));
    EXPECT_EQ(tables.Get<WeaponConfig>().Find("arrow")->motion_speed, Fix(1.25));
}

TEST_F(Packer, ARowForEachValueIsAlsoTakenByThoseLikeIt) {
    EXPECT_THAT(Pack({{"tables/enemy_generate_config.json", R"([
        { "name": "first", "for_each": { "generator": [2, 0] }, "time": 5, "day_list": [0] },
        { "like": "first", "time": 9 }])"}}),
                testing::IsEmpty());
    Configurator tables;
    tables.Load(folder / "data/Common.json");
    std::vector<std::vector<int>> waves;
    for (const auto& wave : tables.Get<EnemyGenerateConfig>()) waves.push_back({wave.id, wave.generator, wave.time});
    EXPECT_EQ(waves, (std::vector<std::vector<int>>{{0, 2, 5}, {1, 0, 5}, {2, 2, 9}, {3, 0, 9}}));
}

TEST_F(Packer, AMapNeedsTheWavesOfItsMode) {
    EXPECT_THAT(Pack({{"tables/map_config.json", R"([{ "generators": [0], "endless": true }])"},
                      {"tables/environment_config.json", R"([{ "day_length_by_index": [60] }])"},
                      {"tables/env_config.json", R"([{ "GrassColorList": ["#00FF00"],
                          "productivity_color_list": ["#000000", "#000000", "#000000", "#000000", "#000000"] }])"}}),
                testing::Contains(HasSubstr("no waves of mode endless for map generator 0")));
}

TEST_F(Packer, NamesFileRowAndColumnOfWhatIsWrong) {
    const ExpectedLog log("stands twice");
    const struct {
        std::string file, text, problem;
    } cases[] = {
        {"resource_config", "[{]", "resource_config.json, line 1: Missing a name"},
        {"resource_config", R"([{ "key": "wood", "scores": 1 }])",
         "resource_config.json, wood, scores: there is no such column"},
        {"resource_config", R"([{ "key": "wood", "score": "many" }])",
         "resource_config.json, wood, score: should be a whole number"},
        {"resource_config", R"([{ "id": 0, "key": "wood" }, { "id": 0, "key": "population" }])",
         "resource_config.json, population, id: 0 stands twice; the next free one is 1"},
        {"resource_config", R"([{ "id": 0, "key": "wood" }, { "key": "ink" }, { "id": 7, "key": "population" }])",
         "resource_config.json, ink, id: is missing; the next free one is 8"},
        {"weapons_config", R"([{ "id": 0, "key": "arrow" }, { "id": 40, "key": "bolt" }])",
         "weapons_config.json, bolt, id: 40 leaves a gap, which this table cannot have; the next free one is 1"},
        {"weather_config", R"([{ "weathers": [{ "key": "rain", "durration": 5 }] }])",
         "weather_config.json, row 0, weathers: there is no durration in here"},
        {"item_config", R"([{ "id": 3, "type": "SoldierCard" }])", "item_config.json, row 3, type: items 0 to 3"},
        {"item_config", R"([{ "id": 9, "type": "TreasureBox" }])", "row 9, id: treasure_box_config.json has no row"},
        {"treasure_box_config", R"([{ "id": 9 }])", "row 9, id: no item of type TreasureBox has this id"},
        {"enemy_generate_config", R"([{ "for_each": [0, 1] }])", "row 0, for_each: write it as { column: [values] }"},
        {"building_weapon_config",
         R"([{ "key": "tower_lv1", "weapon_key": "arrow", "launch_weapon_type": "Surround",
               "destroy_self_when_attack": true },
             { "key": "tower_lv2", "weapon_key": "bolt" }])",
         "tower_lv1, launch_weapon_type: a trap needs Repeat"},
        {"param_config", "[]", "param_config.json: should be one {"},
        {"resource_config", R"([{ "key": "wood" }, { "key": "wood" }, { "key": "population" }])",
         "wood: the key stands twice"},
        {"weapons_config", R"([{ "id": 0, "key": "arrow", "motion_speed": 0.12345 }, { "id": 1, "key": "bolt" }])",
         "weapons_config.json, arrow, motion_speed: should be a number with at most four decimals"},
        {"weapons_config", R"([{ "id": 0, "key": "arrow", "target": "Friend" }, { "id": 1, "key": "bolt" }])",
         "weapons_config.json, arrow, target: no such kind: \"Friend\""},
        {"building_weapon_config", R"([{ "key": "tower_lv1", "weapon_key": "stone" }])",
         "building_weapon_config.json, tower_lv1, weapon_key: weapons_config has no row called stone"},
        {"building_weapon_config", R"([{ "key": "tower_lv1", "weapon_key": "arrow" }])",
         "defence_tower_config.json, tower: building_weapon_config.json has no row tower_lv2"},
        {"building_weapon_config",
         R"([{ "key": "tower_lv1", "weapon_key": "arrow" }, { "key": "tower_lv2", "weapon_key": "arrow" }])",
         "building_weapon_config.json, tower_lv2, weapon_key: tower_lv1 has the same weapon"},
        {"game_buff_config", R"([{ "id": 0, "name": "sharp", "buff_key": "atk_rat", "param": "watch,0.1" }])",
         "there is no kind of buff called atk_rat"},
        {"game_buff_config", R"([{ "id": 0, "name": "sharp", "buff_key": "atk_rate", "param": "wacth,0.1" }])",
         R"("wacth" is not a unit or a tag)"},
        {"game_buff_desc_config", "[]",
         "game_buff_config.json, row 0, loc_param_desc: game_buff_desc_atk_rate needs an entry for each of its 2"},
        {"game_buff_desc_config", R"([{ "buff_key": "atk_rate", "loc_param_desc": ["bondparam", "ps_2"] }])",
         "row 0, loc_param_desc: ps names a field that there is not"},
        {"game_buff_desc_config", R"([{ "buff_key": "atk_rate", "loc_param_desc": ["ref:rate_7_1", "ps_1"] }])",
         "row 0, loc_param_desc: rate names a field that there is not"},
        {"param_config", R"({ "TREE_REPLACEMENT_CONFIG": "4x4x1" })", "param_config.json, BURN_DAMAGE: is missing"},
        {"weapon_config", "[]", "weapon_config.json: there is no such table"},
        {"enemy_generate_config", R"([{ "mode": "short", "enemy_id_list": ["elite"], "enemy_count_list": [] }])",
         "enemy_id_list, enemy_count_list: the lists differ in length"},
        {"building_card_config",
         R"([{ "key": "card", "level_exp_list": [1, 2], "level_coin_list": [1, 2], "pro_buff_list": [1] }])",
         "building_card_config.json, card, ..._buff_list: a ratio for each level is missing"},
    };
    for (const auto& [file, text, problem] : cases) {
        const auto path = fmt::format("tables/{}.json", file);
        EXPECT_THAT(Pack({{path, text}}), Contains(HasSubstr(problem))) << text;
        EXPECT_FALSE(fs::exists(folder / "data/Common.json")) << text;
        fs::remove(folder / path);
    }
}

TEST(CheckTables, WantsABuffForEachEconomyLevelAndTreesThatFit) {
    Parameters parameters;
    parameters.ECONOMY_SYS_LEVELS = {2, 1};
    parameters.TREE_REPLACEMENT_CONFIG = "2x2x3|4x4x1";
    Configurator tables;
    tables.Set<Parameters>({parameters});
    Problems problems;
    CheckTables(tables, problems);
    for (const char* problem : {"as many levels", "should rise", "trees of up to 3 by 3 tiles"})
        EXPECT_THAT(problems.Lines(), Contains(HasSubstr(problem)));
}

TEST(CheckTables, WantsARefundThatIsAPartOfTheCost) {
    for (const std::string rate : {"half", "1.5"}) {
        Configurator tables;
        tables.Set<MapConfig>({{.custom_args = "rm_bd_res|" + rate}});
        Problems problems;
        CheckTables(tables, problems);
        EXPECT_THAT(problems.Lines(), Contains(HasSubstr("rm_bd_res should be from 0 to 1, not " + rate)));
    }
}

TEST_F(Packer, ListsTemplatesByFolder) {
    EXPECT_THAT(Pack({{"templates/Enemies/wolf.json", "{ /* grey,\n */ \"name\": \"a\\\"//,}\", // é\n}"},
                      {"templates/Enemies/bear.json", "{}"}}),
                testing::IsEmpty());
    EXPECT_EQ(
        ReadFile(folder / "data/prefab_paths.json"),
        R"({"content":[{"FileName":"bear","Path":"Prefabs/Enemies"},{"FileName":"wolf","Path":"Prefabs/Enemies"}]})");
    EXPECT_EQ(ReadFile(folder / "data/Prefabs/Enemies/wolf.json"), "{         \n    \"name\": \"a\\\"//,}\"       \n}")
        << "everything keeps its line and column";
    EXPECT_THAT(Pack({{"templates/UI/wolf.json", "{}"}}),
                testing::ElementsAre("UI/wolf.json: Enemies has a template of this name, too"));
}

TEST_F(Packer, ATownIsBuiltAsItIsDrawn) {
    const std::string town = R"({ "width": 40, "hall": [20, 20], "buildings": [{ "sign": "t", "key": "tower" }],
                                  "plan": ["..t", "HHHH", "HHHH", "HHHHt", "HHHH"{}] })";
    const auto withRow = [&](std::string_view row) { return std::string(town).replace(town.find("{}"), 2, row); };
    EXPECT_THAT(Pack({{"towns/old.json", withRow("")}}), testing::IsEmpty());
    ManuallySaveData drawn;
    ReadJson(ReadFile(folder / "data/Guide/old.json").value(), drawn, "old.json");
    std::vector<TileIndex> places;
    for (const auto& building : drawn.BuildingPredefineData->BuildingList) places.push_back(building.Index);
    EXPECT_EQ(places, (std::vector<TileIndex>{{20, 20}, {23, 20}, {21, 23}}));

    EXPECT_THAT(Pack({{"towns/old.json", withRow(R"(, "x")")}}), Contains(HasSubstr("nothing has the sign \"x\"")));
    EXPECT_THAT(Pack({{"towns/old.json", R"({ "buildings": [{ "sign": "k", "key": "headquarter_1" }],
                                              "plan": ["HHHH", "HHHH", "HHHH", "HHHH", "kk"] })"}}),
                Contains(HasSubstr("each headquarter_1 needs 4 x 4 letters")));
}

TEST_F(Packer, EffectsTakeWhatTheyDoNotSayFromASharedLayer) {
    ASSERT_THAT(Pack(), testing::IsEmpty());
    const ParticleEffects effects(folder / "data/Effects.json");
    ASSERT_TRUE(effects.Find("smoke"));
    EXPECT_FALSE(effects.Find("puffs"));
    const ParticleLayer& layer = effects.Find("smoke")->layers.at(0);
    EXPECT_EQ(layer.radius, 2);
    EXPECT_EQ(layer.lifetime.low, 4);
    EXPECT_FLOAT_EQ(layer.sizeOverLife.At(0.25f), 1.5f);
    EXPECT_LT(layer.duration, 0.01f) << "over with its burst";
}

TEST_F(Packer, OneMistakeIsOneProblem) {
    const auto tower = [](std::string_view part) {
        return fmt::format(R"({{ "tower": [{{ "color": "red", {} }}], "tower_final": [{{ "use": "puff" }}] }})", part);
    };
    const struct {
        std::string file, text, problem;
    } cases[] = {
        {"tables/weapons_config.json", "[{ \"key\": \"arrow\" }\n{ \"key\": \"bolt\" }]",
         "weapons_config.json, line 2: Missing a comma"},
        {"models/palette.json", R"({ "red": "#C05A3E" "blue": "#4B7FB0" })", "palette.json, line 1: Missing a comma"},
        {"tables/lab_config.json", "[{ \"speed\": 1,\n\"speed\": 2 }]", "lab_config.json, line 2, speed: stands twice"},
        {"models/tower.json", Cubes({"towr", "tower_final"}),
         "building_config.json, tower, key: there is no model called tower"},
        {"models/tower.json", Cubes({"tower"}), "tower, key: there is no model called tower_final"},
        {"models/tower.json", tower(R"("box": [14, 1, 1])"),
         "tower, width: is 1, but the model tower takes 14.0 tiles"},
        {"models/tower.json", tower(R"("box": [1, 1, 1], "spot": "smoak")"),
         "tower.json, tower: part 1, spot: smoak is no effect"},
        {"tables/weapons_config.json", R"([{ "id": 0, "key": "arrow", "prefab": "arow" }, { "id": 1, "key": "bolt" }])",
         "weapons_config.json, arrow, prefab: there is no model called arow"},
        {"tables/weapons_config.json",
         R"([{ "id": 0, "key": "arrow", "end_effect": "smoak" }, { "id": 1, "key": "bolt" }])",
         "weapons_config.json, arrow, end_effect: there is no effect called smoak"},
        {"tables/weapons_config.json",
         R"([{ "id": 0, "key": "arrow", "end_sound": "thud" }, { "id": 1, "key": "bolt" }])",
         "weapons_config.json, arrow, end_sound: there is no sound called thud"},
        {"tables/nr_resource_config.json", R"([{ "key": "nr_tree", "remove_cost_num": 3 }])",
         "nr_resource_config.json, nr_tree, remove_cost_num: should be from -1000000 to 0, not 3"},
        {"tables/map_generator_config.json", R"([{ "key": "land", "layers": [{ "noise": { "octaves": 900 } }] }])",
         "map_generator_config.json, land, layers.noise.octaves: should be from 1 to 8, not 900"},
        {"tables/map_generator_config.json", R"([{ "key": "land", "mapWidth": 20, "extendWidth": 11 }])",
         "map_generator_config.json, land, extendWidth: is more than half of mapWidth"},
        {"tables/leader_buff_config.json", R"([{ "name": "lucky", "buffs": [7] }])",
         "leader_buff_config.json, lucky, buffs: game_buff_config has no row with the id 7"},
        {"tables/leader_buff_config.json", R"([{ "name": "lucky", "buffs": [-1] }])", "lucky, buffs: -1 is no row"},
        {"texts/mine.json", R"([["Hut", "屋"]])", "mine.json: write it as {"},
        {"tables/mine/defence_tower_config.json", "[]",
         "defence_tower_config.json: two folders have a file of this name"},
        {"tables/lab_item_config.json", R"([{ "key": "a" }, { "key": "b", "prerequisites": "a a" }])",
         "lab_item_config.json, b, prerequisites: should be like"},
        {"tables/lab_item_config.json", R"([{ "key": "a" }, { "key": "b", "prerequisites": "(a | a" }])",
         "should be like"},
        {"tables/lab_item_config.json", R"([{ "key": "a" }, { "key": "b", "prerequisites": "a &" }])",
         "should be like"},
        {"tables/lab_item_config.json", R"([{ "key": "a", "prerequisites": "" }])", "should be like"},
        {"tables/lab_item_config.json", R"([{ "key": "a" }, { "key": "b", "prerequisites": "a & b" }])",
         "b, prerequisites: 0&1 can never be met"},
        {"tables/map_generator_config.json", R"([{ "key": "land", "outside_obstacle": "LAND" }])",
         "map_generator_config.json, land, terrain: terrain_config.json has no row for LAND"},
        {"scripts/play.txt", "0 start\n9 build towr", "play.txt:2: "},
        {"scripts/play.txt", "start", "play.txt:1: a line begins with its tick"},
        {"effects/layers.json", R"({ "puffs": { "model": "pff" } })", "layers.json, puffs: model: there is no model"},
        {"effects/all.json", R"({ "smoke": [{ "use": "puff" }] })",
         "all.json, smoke: layer 1, use: layers.json has no"},
        {"effects/all.json", R"({ "smoke": [{ "use": "puffs", "radus": 1 }] })", "radus: there is no such field"},
        {"effects/all.json", R"({ "smoke": [{ "model": "puff" }] })", "nothing comes without bursts"},
        {"effects/all.json", R"({ "smoke": [{ "use": "puffs", "ratePerSecond": 1e9 }] })", "ratePerSecond: should be"},
        {"effects/all.json", R"({ "smoke": [{ "use": "puffs", "sizeOverLife": [[0, 1], [0, 2]] }] })",
         "the times rise"},
    };
    for (const auto& [file, text, problem] : cases) {
        EXPECT_THAT(Pack({{file, text}}), testing::ElementsAre(HasSubstr(problem))) << text;
        EXPECT_TRUE(!fs::exists(folder / "data") || fs::is_empty(folder / "data")) << text;
        fs::remove(folder / file);
    }
}

TEST_F(Packer, RefusesALevelThatCouldNotWork) {
    const std::pair<std::string, std::string> cases[] = {
        {R"("width": 5)", "headquarter_1, width: takes other tiles than headquarter_0"},
        {R"("building_type": "FARM")", "headquarter_1, building_type: differs from that of headquarter_0"},
        {R"("next": "headquarter_0")", "headquarter_1, next: headquarter_0 is no higher level"},
        {R"("nr_catch": "empty")", "headquarter_1, nr_catch: nr_resource_config has no row called empty"},
        {R"("repair_resource_list": { "none": -1 })", "resource_config has no row called none"},
    };
    for (const auto& [cell, problem] : cases) {
        std::string buildings = Sound.at("tables/building_config.json");
        buildings.insert(buildings.find(R"("like")"), cell + ", ");
        EXPECT_THAT(Pack({{"tables/building_config.json", buildings}}), Contains(HasSubstr(problem)));
    }
}

TEST_F(Packer, TurnsTheNamesOfPrerequisitesIntoIds) {
    ASSERT_THAT(
        Pack({{"tables/lab_item_config.json",
               R"json([{ "key": "a" }, { "key": "bc" }, { "key": "d", "prerequisites": " a&( bc | (a))" }])json"}}),
        testing::IsEmpty());
    Configurator tables;
    tables.Load(folder / "data/Common.json");
    EXPECT_EQ(tables.Get<LabItemConfig>().At(2)->prerequisites, "0&(1|(0))");
}

TEST_F(Packer, TheServerGivesAwayOnlyItemsAndReadsNoComments) {
    EXPECT_THAT(Pack({{"server/gifts.json", R"([{ "items": [{ "item": 99, "count": 0 }] }])"},
                      {"server/texts.json", "{} // None yet."}}),
                testing::ElementsAre(HasSubstr("item_config has no row"), HasSubstr("count: must be"),
                                     HasSubstr("server/texts.json: no strict JSON")));
}

TEST_F(Packer, TheServerSellsOnlyWhatTheTablesHave) {
    const std::string sku = R"({ "id": "1491d3e7-d61d-4c32-8097-9c17bf7784f4", "iap_id": "gems", "name": ["a", "b"],)";
    EXPECT_THAT(Pack({{"tables/iap_config.json", R"([{ "iap_id": "gems", "icon_key": "gem" }])"},
                      {"icons/InGame/Common/gem.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'/>"},
                      {"server/skus.json", "[" + sku + "\"price\": 1}, " + sku + "\"price\": 0}, {}]"}}),
                testing::ElementsAre(HasSubstr("id: must be a GUID that"), HasSubstr("price: must be"),
                                     HasSubstr("id: must be a GUID that"), HasSubstr("iap_config has no row"),
                                     HasSubstr("name: must be"), HasSubstr("price: must be")));
}

TEST_F(Packer, NeverPacksOverItsSources) {
    Pack({{"shaders/notes.md", "mine"}});
    EXPECT_THAT(PackContent(folder.Path(), folder / "."), testing::ElementsAre(HasSubstr("would replace its sources")));
    EXPECT_EQ(ReadFile(folder / "shaders/notes.md"), "mine");
    EXPECT_THAT(PackContent(folder / "nowhere", folder / "data"), testing::ElementsAre(HasSubstr("is no folder")));
}

TEST_F(Packer, TakesAByteOrderMarkAndLeavesNothingOfADeletedFile) {
    const std::string mark = "\xEF\xBB\xBF";
    EXPECT_THAT(Pack({{"shaders/old.glsl", mark + "// old"}, {"templates/UI/old.json", mark + "{}"}}),
                testing::IsEmpty());
    EXPECT_EQ(ReadFile(folder / "data/shaders/old.glsl"), "// old");
    EXPECT_EQ(ReadFile(folder / "data/Prefabs/UI/old.json"), "{}");
    for (const char* kind : {"shaders", "templates"}) fs::remove_all(folder / kind);
    EXPECT_THAT(Pack(), testing::IsEmpty());
    EXPECT_FALSE(fs::exists(folder / "data/shaders/old.glsl"));
    EXPECT_FALSE(fs::exists(folder / "data/Prefabs/UI"));
}

TEST_F(Packer, AsksForEveryTextInBothLanguages) {
    EXPECT_THAT(Pack({{"texts/all.json", R"({ "hello": ["Hello {PH}", "你好"], "bye": ["Bye"] })"}}),
                testing::ElementsAre("all.json, hello: both languages need the same number of {PH}",
                                     "all.json, bye: write it as [\"English\", \"中文\"]"));
    EXPECT_THAT(Pack({{"texts/all.json", "{}"}}), testing::AllOf(Contains("texts, building_name_tower: is missing"),
                                                                 Contains("texts, building_roast_tower: is missing")));
    EXPECT_THAT(Pack({{"texts/static/hints.json", R"({ "{0}送来{1}": "{1} arrived", "好": ["Good", "好"] })"}}),
                testing::ElementsAre("static/hints.json, {0}送来{1}: only one language has {0}",
                                     "static/hints.json, 好: write it as \"中文\": \"English\""));
}

}  // namespace packer_test
