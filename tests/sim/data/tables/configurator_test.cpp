#include "sim/data/tables/configurator.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <fstream>

#include "engine/base/absent_error.h"
#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/record/json.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/all_tables.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/tables/table_json.h"
#include "support/expected_log.h"

namespace configurator_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

const std::filesystem::path Tables = PackedDataFolder() / "Common.json";

TEST(Table, FindsRowsByIdAndKeyAndMissesSoftly) {
    const ExpectedLog repeated("resource_config: wood stands twice");
    const Table<ResourceConfig> table({{.id = 7, .key = "wood"}, {.id = 0, .key = "iron"}, {.id = 3, .key = "wood"}});
    EXPECT_EQ(table.At(0), table.Find("iron"));
    EXPECT_EQ(table.PlaceOf(*table.At(3)), 2u);
    for (const int id : {-1, 1, 2, 8}) EXPECT_EQ(table.At(id), nullptr) << id;
    EXPECT_EQ(table.Find("gold"), nullptr);
    EXPECT_EQ(table.Find("wood")->id, 7) << "of two rows with one key the first counts";

    const Table<EnemyConfig> byPosition({{.id = 0, .key = "rat"}, {.id = 1, .key = "wolf"}});
    EXPECT_EQ(byPosition.At(1)->key, "wolf");
    for (const int id : {-1, 2}) EXPECT_EQ(byPosition.At(id), nullptr) << id;
}

TEST(Configurator, JoinsABuildingWithItsCompanions) {
    Configurator tables;
    tables.Load(Tables);
    const BuildingConfig* house = tables.Get<BuildingConfig>().Find("house_0");
    ASSERT_TRUE(house);
    EXPECT_EQ(tables.Get<BuildingConfig>().At(house->next)->key, "house_1");
    EXPECT_EQ(house->res_config.resource_add_list.at(0).key, "population");
    EXPECT_EQ(house->res_config.resource_minus_list.at(0).key, "wood");
    EXPECT_LT(house->production_config.production_mines_list.at(0).count, 0);
    EXPECT_EQ(house->RealWidth(), house->width);
    EXPECT_EQ(tables.LoadingProgressPercent(), 1);

    tables.Clear();
    const ExpectedLog early("Json File Not Loaded yet !");
    EXPECT_EQ(tables.Get<BuildingConfig>().Find("house_0"), nullptr);
    EXPECT_EQ(tables.LoadingProgressPercent(), 0);
}

// Files with tables, as a content server sends them.
struct Delivery : testing::Test {
    using Units = std::vector<std::pair<std::string, std::string>>;  // The name of each table, and its rows.

    // Loads a file with these tables and the shipped parameters, because a missing parameter is an error.
    void Deliver(const Units& units) {
        std::string list = Unit("param_config", ReadConfigFile(Tables).Find("param_config")->content);
        for (const auto& [key, rows] : units) list += ", " + Unit(key, R"({ "content": [)" + rows + "] }");
        std::ofstream(folder / "Common.json") << R"({ "config_list": [)" << list << "] }";
        tables.Load(folder / "Common.json", localFolder);
    }

    static std::string Unit(const std::string& key, const std::string& content) {
        const std::string hash = EncryptHelper::CustomConfuse(EncryptHelper::DataDigest(content), key);
        return R"({ "config_key": ")" + key + R"(", "hash": ")" + hash + R"(", "content": )" + WriteJson(content) + "}";
    }

    const TemporaryFolder folder;
    std::filesystem::path localFolder = PackedDataFolder();
    Configurator tables;
};

TEST_F(Delivery, HasDecimalsAsNumbersAndLeavesOutWhatIsZero) {
    Deliver({{"enemy_config", R"({ "id": 0, "key": "rat", "health": 5, "moving_speed": 1.23456, "exp": 2,
                                   "atk_duration": 1, "atk_hit": 1e-1, "news": { "a": [1] }, "enemy_group": null })"},
             {"difficulty_config", R"({ "building_hp_mult": 1, "enemy_hp": [0.3, 2.5], "score_mult": [0.5] })"},
             {"unheard_of_config", "no JSON"}});
    const EnemyConfig& rat = *tables.Get<EnemyConfig>().At(0);
    EXPECT_EQ(rat.moving_speed.Raw(), 5302137126) << "four decimals count";
    EXPECT_EQ(rat.exp, Fix(2));
    EXPECT_EQ(rat.atk_hit, Fix::PointOne);
    EXPECT_EQ(std::tuple(rat.hit_fly_rate, rat.dead_convert, rat.dead_effect), std::tuple(Fix::Zero, 0, ""))
        << "the defaults of a row are for those who write content/";
    EXPECT_THAT(tables.Get<DifficultyConfig>().At(0)->enemy_hp, ElementsAre(Fix::FromRaw(1288490188), Fix(2.5)));
    EXPECT_THAT(tables.Get<DifficultyConfig>().At(0)->score_mult, ElementsAre(0.5f));
}

TEST_F(Delivery, HasIdsWithGapsAndJoinsBuildingsByThem) {
    Deliver({{"item_config", R"({ "id": 10, "type": 5, "quality": 3 }, { "id": 1, "type": 0 })"},
             {"treasure_box_config", R"({ "id": 10, "need_time": 60 })"},
             {"building_config", R"({ "id": 30, "key": "hut_0", "next": -1, "width": 2, "health_max": 9 })"},
             {"building_resource_config",
              R"({ "id": 2 }, { "id": 30, "resource_modification_list": [{ "key": "wood", "count": -4 }] })"},
             {"building_production_config", R"({ "id": 30, "nr_catch": "none", "cover_can_build": true })"}});
    EXPECT_EQ(tables.Get<ItemConfig>().At(10)->quality, ItemQuality::Gold);
    EXPECT_EQ(tables.Get<ItemConfig>().At(1)->type, ItemType::Currency);
    EXPECT_EQ(tables.Get<ItemConfig>().At(0), nullptr);
    EXPECT_EQ(tables.Get<TreasureBoxConfig>().At(10)->need_time, 60);
    EXPECT_THAT(tables.Get<BuildingConfig>().At(30)->res_config.resource_minus_list,
                ElementsAre(ResourceKeyPair{"wood", -4}));
}

TEST_F(Delivery, LetsTheLaterOfTwoUnitsAndTheFirstOfTwoRowsCount) {
    const ExpectedLog repeated("item_config: the id 4 stands twice");
    Deliver({{"item_config", R"({ "id": 4, "icon": "earlier" })"},
             {"item_config", R"({ "id": 4, "icon": "first" }, { "id": 4, "icon": "second" })"}});
    EXPECT_EQ(tables.Get<ItemConfig>().At(4)->icon, "first");
}

TEST_F(Delivery, HasParametersAsRowsOfTexts) {
    const ExpectedLog missing("no parameter found for key:"), malformed("bad format for key:");
    Deliver({{"param_config", R"({ "key": "RANDOM_BUFF_COUNT", "content": "3" },
                                 { "key": "MAP_GENERATOR_KEYS", "content": "forest|crossroad" })"}});
    EXPECT_EQ(tables.GetParameters().RANDOM_BUFF_COUNT, 3);
    EXPECT_EQ(tables.GetParameters().GetMapGeneratorKey(1), "crossroad");
    EXPECT_EQ(tables.GetParameters().GetMapGeneratorKey(2), "");
    EXPECT_EQ(missing.Lines().size(), ParametersType().columns.size() - 2);
}

TEST_F(Delivery, TakesTheLooksFromAPlainFile) {
    localFolder = folder.Path();
    for (const char* name : {"terrain_config.json", "map_generator_config.json"})
        std::filesystem::copy(Tables.parent_path() / name, localFolder);
    EXPECT_THAT([&] { Deliver({}); }, ThrowsMessage<AbsentError>(HasSubstr("env_config.json")));

    WriteFile(folder / "env_config.json", R"({ "content": [{ "season_key": "noon",
        "parallel_euler_angles": { "x": 50, "y": -30, "z": 0 },
        "GrassColorList": [{ "r": 0.25, "g": 1, "b": 0, "a": 0.5 }] }] })");
    Deliver({});
    const EnvironmentArgConfig& noon = *tables.Get<EnvironmentArgConfig>().Find("noon");
    EXPECT_EQ(noon.parallel_euler_angles, (Vector3{50, -30, 0}));
    EXPECT_THAT(noon.GrassColorList, ElementsAre(Color{0.25f, 1, 0, 0.5f}));
}

TEST_F(Delivery, IsRefusedWholeWhenATableIsWrong) {
    tables.Load(Tables);
    const struct {
        std::string table, rows, error;
    } cases[] = {
        {"weapons_config", R"({ "id": 3 })", "weapons_config: row 0 has the id 3"},
        {"item_config", R"({ "quality": 4 })", "no kind has this number"},
        {"item_config", R"({ "id": 1.5 })", "item_config:1:"},
        {"enemy_config", R"({ "moving_speed": { "_raw": 5 } })", "enemy_config:1:"},
        {"building_config", R"({ "key": "hut_0" })", "building_resource_config.json 与 building_config.json不匹配！"},
    };
    for (const auto& wrong : cases) {
        EXPECT_THAT([&] { Deliver({{wrong.table, wrong.rows}}); }, ThrowsMessage<JsonError>(HasSubstr(wrong.error)));
        EXPECT_TRUE(tables.Get<BuildingConfig>().Find("house_0")) << "the tables from before stay";
    }
    EXPECT_THROW(tables.Load("nowhere.json"), AbsentError);
}

TEST(PackedTables, AreInTheFormOfADelivery) {
    const ConfigFile file = ReadConfigFile(Tables);
    EXPECT_EQ(file.config_list.size(), 67u);
    EXPECT_THAT(file.Find("param_config")->content, HasSubstr(R"({"key":"ECONOMY_SYS_LEVELS","content":"20|50|100"})"));
    EXPECT_THAT(ReadFile(Tables.parent_path() / "env_config.json").value_or(""), HasSubstr(R"("sky_color":{"r":)"));
    for (const TableType& table : AllTables()) {
        if (table.local) continue;
        const TableDraft draft(table);
        ReadTableJson(file.Find(table.name)->content, draft.Rows(), table.name);
        EXPECT_EQ(WriteTableJson(draft.Rows()), file.Find(table.name)->content) << "a decimal changed on its way";
    }
}

TEST(ConfigFile, IsReadOnlyWhenEveryDigestFits) {
    const TemporaryFolder folder;
    const auto path = folder / "units.json";
    WriteConfigFile(path, {{{"some_table", "", "{}"}}});
    const std::string hash = ReadConfigFile(path).config_list.at(0).hash;

    const auto writePlain = [&](const std::string& content) {
        std::ofstream(path) << fmt::format(
            R"({{"config_list":[{{"config_key":"some_table","hash":"{}","content":"{}"}}]}})", hash, content);
    };
    writePlain("{}");
    EXPECT_EQ(ReadConfigFile(path).config_list.at(0).content, "{}") << "a plain file is read like an enciphered one";
    writePlain("{ }");
    EXPECT_THROW(ReadConfigFile(path), std::exception);
}

TEST(GameBuffConfig, TakesItsParametersApart) {
    GameBuffConfig buff;
    buff.buff_key = "atk_sp_by_all_unit_count";
    buff.param = "1,,2";
    buff.OnAfterDeserialize();
    EXPECT_EQ(buff.type, GameBuffType::ATK_SPEED_BY_ALL_UNIT_COUNT);
    EXPECT_THAT(buff.parameters, testing::ElementsAre("1", "", "2"));

    EXPECT_EQ(int(GameBuffTypeByKey("add_soldier_count")), 35);
    EXPECT_EQ(int(GameBuffTypeByKey("weather_production_rate")), 84);
    EXPECT_EQ(int(GameBuffTypeByKey("add_fight_unit")), 104);
    EXPECT_EQ(GameBuffTypeByKey("atk"), GameBuffType::NONE);
}

}  // namespace configurator_test
