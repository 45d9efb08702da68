#include "view/texts/descriptions.h"

#include <gmock/gmock.h>

#include "engine/files/folders.h"
#include "engine/text/rich_text.h"
#include "sim/buffs/game_buff_base.h"
#include "sim/data/localization.h"
#include "sim/data/tables/all_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "sim/map/map_grid.h"
#include "sim/units/soldiers/army_records.h"
#include "view/texts/soldier_descriptions.h"
#include "view/texts/value_texts.h"

namespace descriptions_test {

using Miscs::SetEmphasizeColor;
using Miscs::StripMarkup;
using testing::EndsWith;
using testing::HasSubstr;

struct DescriptionsTest : testing::Test {
    DescriptionsTest() {
        tables.Load(PackedDataFolder() / "Common.json");
        texts.LoadPacked(PackedDataFolder());
        texts.SetLanguage(Localization::English);
    }

    static GameBuffConfig Buff(int id, std::string param, std::string key, std::vector<std::string> placeholders) {
        GameBuffConfig buff = {.id = id, .buff_key = "atk_rate", .param = param, .loc_key = key};
        buff.loc_param_desc = std::move(placeholders);
        buff.OnAfterDeserialize();
        return buff;
    }

    Scope app;
    Configurator& tables = app.Make<Configurator>();
    Localization& texts = app.Make<Localization>();
    Descriptions town{app};
    BuffDescriptions buffs{app};
    SoldierDescriptions soldiers{app};
};

TEST_F(DescriptionsTest, NothingInTheTablesShowsABareKeyOrPlaceholder) {
    for (const std::string_view language : {Localization::English, Localization::Chinese}) {
        texts.SetLanguage(language);
        std::vector<std::string> all = {town.GetKeyWordExplainByKey("productivity")};
        for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
            all.push_back(texts.GetBuildingRoastByKey(building.key) + town.GetBuildingLevelByConfig(building) +
                          town.GetProductivityDescriptionByFromBuilding(building));
        }
        for (const NrResourceConfig& resource : tables.Get<NrResourceConfig>()) {
            if (IsTerrainRemovableNaturalResource(resource.terrain)) continue;
            all.push_back(texts.GetNaturalResourceDescByKey(resource.key) +
                          texts.GetNaturalResourceRoastByKey(resource.key));
        }
        for (const ItemConfig& item : tables.Get<ItemConfig>()) {
            if (item.type != ItemType::SoldierCard && item.type != ItemType::TowerCard)
                all.push_back(texts.GetItemNameById(item.id) + texts.GetItemDescById(item.id));
        }
        for (const WeathersConfig& run : tables.Get<WeathersConfig>()) {
            for (const WeatherConfig& weather : run.weathers) all.push_back(texts.GetWeatherNameByKey(weather.key));
        }
        for (const BuffConfig& buff : tables.Get<BuffConfig>())
            all.push_back(town.GetBuffDescriptionByConfig(buff) + town.GetBuffDescriptionByFromBuilding(buff));
        for (const BuildingProductionBuffConfig& buff : tables.Get<BuildingProductionBuffConfig>())
            all.push_back(town.GetBuildingProductionBuffDescriptionFromBuff(buff, 1));
        for (const GameBuffConfig& buff : tables.Get<GameBuffConfig>())
            all.push_back(buffs.GetGameBuffDescriptionByConfig(buff));
        for (const LeaderBuffConfig& buff : tables.Get<LeaderBuffConfig>())
            all.push_back(buffs.GetLeaderBuffDesc(buff) + town.GetQualityNameColored(int(buff.quality)));
        for (const SoldierConfig& soldier : tables.Get<SoldierConfig>())
            all.push_back(soldiers.GetSoldierUpgradeDescription(soldier, soldier.GroupKey()));

        for (const std::string& text : all) {
            EXPECT_EQ(StripMarkup(text).find_first_of("{}<>"), text.npos) << text;
        }
    }
}

TEST_F(DescriptionsTest, ShowsLevels) {
    EXPECT_EQ(town.GetBuildingLevelByConfig({.key = "hut_2", .next = 9}, true), "(Level 3)");
    EXPECT_EQ(town.GetBuildingLevelByConfig({.key = "tower", .next = 9}), "Level 1");
    EXPECT_EQ(town.GetBuildingLevelByConfig({.key = "hut_0"}), "Top level");

    const auto stars = Descriptions::GetLevelStarsByLevel;
    EXPECT_EQ(stars(1, 2), "<sprite name=level_star><sprite name=level_star_empty>");
    EXPECT_EQ(stars(4, 3), stars(4, 4));
    tables.Set<BuildingConfig>({{.id = 0, .key = "log_hut_0"}, {.id = 1, .key = "log_hut_1"}});
    tables.Set<DefenceTowerConfig>({{.building_key = "bow_tower", .count_list = {1, 2, 3, 4}}});
    const DefenceTowerDao tower = {.level = 2};
    EXPECT_EQ(town.GetLevelStarsByBuildingKey("log_hut_0"), stars(1, 2));
    EXPECT_EQ(town.GetLevelStarsByBuildingKey("shed_0"), stars(1, 1));
    EXPECT_EQ(town.GetLevelStarsByBuildingKey("bow_tower"), stars(1, 4));
    EXPECT_EQ(town.GetLevelStarsByBuildingKey("bow_tower", &tower), stars(3, 4));
    EXPECT_EQ(town.GetLevelStarsByBuildingKey("log_hut"), "");
}

TEST_F(DescriptionsTest, TellsWhatBuildingsDoForOneAnother) {
    using enum BuildingTypeType;
    EXPECT_EQ(town.GetBuffDescriptionByConfig({.gain_exp = 2, .from_type = LIVING, .to_type = FARM}),
              "homes beside farms: <color=green>+2</color> experience");
    EXPECT_EQ(town.GetBuffDescriptionByFromBuilding({.from_type = LIVING, .to_type = FARM}),
              "Beside farms: <color=red>0</color> experience");
    EXPECT_EQ(town.GetBuffDescriptionByConfig({.gain_exp = 2}), "");

    const BuildingProductionBuffConfig buff = {.limit_building_type_list = {FARM, LIVING},
                                               .limit_resource_list = {"food", "population"}};
    const auto at = [&](float modifier) { return town.GetBuildingProductionBuffDescriptionFromBuff(buff, modifier); };
    EXPECT_EQ(StripMarkup(at(1.2f)), "Nearby farms/homes: Food a day/People +20%");
    EXPECT_THAT(at(1.125f), EndsWith("<b><color=#2C8F00FF>+12%</color></b>")) << "a half goes to the even number";
    EXPECT_THAT(at(1), EndsWith("<b><color=#C83233FF>-0%</color></b>"));

    const auto covers = [&](const char* key) {
        return town.GetProductivityDescriptionByFromBuilding(*tables.Get<BuildingConfig>().Find(key));
    };
    EXPECT_EQ(StripMarkup(covers("logging_camp_0")), "The more trees around it, the more Wood a day");
    EXPECT_THAT(covers("farmland_0"),
                HasSubstr("\n\n<size=90%>low<sprite name=positive_to>high</size><color=#9A794C>■</color>"));
    EXPECT_EQ(covers("house_0"), "");

    tables.Set<ProductionLinkConfig>({{.building_key_list = {"smithy_0"}}});
    EXPECT_EQ(town.GetProductionLinkInfoByBuildingKey("smithy_0", false),
              "<sprite name=banner><sprite name=production_link_empty>");
    EXPECT_EQ(town.GetProductionLinkInfoByBuildingKey("house_0", true), "");
}

TEST_F(DescriptionsTest, FillsEachKindOfPlaceholder) {
    tables.Set<WeaponConfig>({{.key = "dart", .atk_0 = 7}});
    const std::string echo = "value_increase";  // The key of the text "+{PH}".
    const std::tuple<const char*, const char*, std::string> cases[] = {
        {"x,0.2", "ps_1", "+20%"},
        {"x, -0.15", "ps_1", "-15%"},
        {"x, +0.3 ", "ps_1", "+30%"},
        {"0.125", "rate_0", "12.5%"},
        {"-2.5", "addvalue_0", "-2.5"},
        {"x", "ref:rate_0_1", "50%"},
        {"x", "ref:origin_9_1", ""},
        {"x", "origin", ""},
        {"x", "origin_5", ""},
        {"x", "unknown_0", "x"},
        {"wood", "res_0", "Wood"},
        {"rain", "weather_0", "rain"},
        {"house_0", "building_0", "Cottage"},
        {"2", "buildingtype_0", "farms"},
        {"watch", "bond_0", "Watch"},
        {"watch", "bondparam_0", ""},
        {"0", "weaponAtk_0", "7"},
        {"9", "weaponAtk_0", "0"},
        {"0", "buff_0", SetEmphasizeColor("All units") + ": damage +50%, rounded down"},
        {"9", "buff_0", ""},
        {"1", "buff_0", "++++"},  // It refers to itself, which must not loop for ever.
        {"watch", "fightunit_0", SetEmphasizeColor("Watch") + " bond"},
        {"gatekeeper", "fightunit_0", SetEmphasizeColor("Gatekeepers")},
        {"beacon", "fightunit_0", SetEmphasizeColor("Ray Beacon")},
        {"empty", "fightunit_0", ""},
    };
    for (const auto& [param, entry, shown] : cases) {
        tables.Set<GameBuffConfig>({Buff(0, "all,0.5", "empty", {}), Buff(1, param, echo, {entry})});
        EXPECT_EQ(buffs.GetGameBuffDescriptionById(1), "+" + shown) << param << " as " << entry;
    }
}

TEST_F(DescriptionsTest, ABuffIsToldAsItsOwnerHasIt) {
    tables.Set<GameBuffConfig>({Buff(0, "unit,0.2", "", {})});
    Configurator withCards = tables;
    withCards.Set<GameBuffConfig>({Buff(0, "unit,0.3", "", {})});
    const GameBuffConfig& row = *tables.Get<GameBuffConfig>().At(0);
    EXPECT_EQ(StripMarkup(BuffDescriptions(app, withCards).GetLeaderBuffDesc({.buffs = {0, 0}})),
              "This unit: damage +30%, rounded down\nThis unit: damage +30%, rounded down\n");
    EXPECT_EQ(StripMarkup(buffs.GetGameBuffDescriptionByConfig(row, {.Ratio = 2})),
              "This unit: damage +40%, rounded down");
    EXPECT_EQ(StripMarkup(buffs.GetDescription({.Target = "beacon", .config = &row})),
              "Ray Beacon: damage +20%, rounded down");
    const GameBuffConfig givesTag = Buff(1, "unit", "value_increase", {"bondparam"});
    EXPECT_EQ(buffs.GetDescription({.Tag = "watch", .config = &givesTag}), "+Watch");
    EXPECT_EQ(buffs.GetLeaderBuffDesc({.id = 77, .special_desc = "yes"}), "{leader_buff_desc_77}");
}

TEST_F(DescriptionsTest, TheStrikesThatABuffAddsAreToldWithTheBoonsOfItsUnit) {
    tables.Set<WeaponConfig>({{.key = "spark", .atk_0 = 7}});
    const SoldierConfig soldier = {.key = "gatekeeper_lv1", .health = 40, .buffs = {0}};
    tables.Set<SoldierConfig>({soldier});
    const GameBuffConfig stronger = Buff(1, "all,0.5", "", {});
    tables.Set<GameBuffConfig>({Buff(0, "unit,0", "value_increase", {"weaponAtk_1"}), stronger});
    EXPECT_THAT(soldiers.GetSoldierDescription(soldier, "gatekeeper"), EndsWith("\n+7"));

    const BuffContainer helping({.key = "gatekeeper"}, {{.Target = "all", .config = &stronger}}, 0);
    EXPECT_THAT(SoldierDescriptions(app, tables, helping).GetSoldierDescription(soldier, "gatekeeper"),
                EndsWith("\n+10"));
}

TEST_F(DescriptionsTest, TellsHowSoldiersFightAndWhatALevelChanges) {
    texts.SetLanguage(Localization::Chinese);
    tables.Set<GameBuffConfig>({Buff(0, "all,0.5", "empty", {})});
    tables.Set<WeaponConfig>({{.id = 0, .key = "a", .atk_0 = 5, .atk_radius_0 = Fix(0.44)},
                              {.id = 1, .key = "b", .atk_0 = 8, .atk_radius_0 = 1, .damage_type = DamageType::PATH}});
    const SoldierConfig first = {.key = "gatekeeper_lv1", .weapon_id = 0, .buffs = {0}};
    SoldierConfig second = {.id = 1, .key = "gatekeeper_lv2", .atk_distance = Fix(2.46), .weapon_id = 1};
    second.weapon_count = 3;
    second.buffs = {0};
    tables.Set<SoldierConfig>({first, second});

    const std::string group = texts.GetLocalizedStr("soldier_description_gatekeeper") + "\n";
    const std::string damage = SetEmphasizeColor(Miscs::SetCompareFormat(5, 8, true));
    EXPECT_EQ(soldiers.GetSoldierUpgradeDescription(first, "gatekeeper"),
              group + "每次攻击会发射" + SetEmphasizeColor(1) + "枚弹矢，对落点" + SetEmphasizeColor("0.4") +
                  "米范围内的敌人造成5点伤害。\n" + buffs.GetGameBuffDescriptionById(0));
    EXPECT_EQ(soldiers.GetSoldierUpgradeDescription(second, "gatekeeper"),
              group + "每次攻击会连续发射" + SetEmphasizeColor(3) + "枚弹矢，对路径上" +
                  SetEmphasizeColor(Miscs::SetComparePositiveFormat("0.4", "1")) + "米范围内的敌人造成" + damage +
                  "点伤害。");
    second.is_close_weapon = true;
    EXPECT_EQ(soldiers.GetSoldierUpgradeDescription(second, "gatekeeper"),
              group + "每次攻击向驻扎位置" + SetEmphasizeColor("2.5") + "米范围内的敌人冲刺，对冲刺路径上的敌人造成" +
                  damage + "点伤害");
}

}  // namespace descriptions_test
