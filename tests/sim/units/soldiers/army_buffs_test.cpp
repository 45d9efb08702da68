#include "sim/units/soldiers/army_buffs.h"

#include <gmock/gmock.h>

#include "sim/units/soldiers/bonds.h"
#include "sim/units/soldiers/test_army.h"

namespace army_buffs_test {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Bonds, ATierReplacesTheOneBefore) {
    ArmyTables tables({{"atk_rate", "blade,0.1"}, {"atk_rate", "blade,0.2"}, {"atk_rate", "blade,0.3"}});
    tables.Set<BondTagBuffConfig>({{0, "blade", 2, {0, 1}}, {1, "blade", 4, {1, 2}}});
    TestArmy army(tables);
    for (const std::vector<int>& rows : {std::vector<int>(), {0, 1}, {0, 1}, {1, 2}}) {
        army.Train(ArmyTables::Guards);
        EXPECT_EQ(army.BuffRows(), rows);
    }
    TestArmy resumed(tables, BattleField(), army.Save());
    EXPECT_EQ(resumed.Need<Bonds>().GetSameBondTagCount("blade", 0), 4);
    EXPECT_THAT(resumed.BuffRows(), ElementsAre(1, 2));
}

TEST(Bonds, AnExtraTagReachesThoseWhoStandAndThoseWhoCome) {
    ArmyTables tables({{"add_extra_tag", "unit"}, {"max_hp_value", "bow,10"}, {"max_hp_value", "watch,5"}});
    tables.Set<BondTagBuffConfig>({{0, "bow", 9, {}}, {1, "watch", 9, {}}});
    tables.Set<InGameBuffConfig>({{.id = 0, .buff_list = {0}}});
    TestArmy army(tables);
    const SoldierDao& guard = *army.Train(ArmyTables::Guards).soldiers[0];
    army.Order(UnlockDefenceTower{.key = "tower"});
    const BuildingDao& tower = army.Put(ArmyTables::Tower, {6, 0});
    army.buffs.AddBuff(1);
    army.buffs.AddBuff(2);
    army.Run(2);
    army.Order(AddHeroBuff{.target = "guard", .tag = "bow"});
    army.Order(AddHeroBuff{.target = "tower", .tag = "bow"});
    army.Order(AddHeroBuff{.target = "guard", .tag = "watch"});  // The guards keep their first extra tag.
    EXPECT_EQ(army.MaxHealthOf(guard), 70);
    EXPECT_EQ(tower.MaxHealth(), 115);
    EXPECT_EQ(tower.health, 115);
    EXPECT_EQ(army.Put(ArmyTables::Tower, {-6, 0}).health, 115);
    EXPECT_EQ(army.controller.GetDefenceTowerSameTagCount("tower", 0), 2);
    EXPECT_EQ(army.model.GetTargetInGameBuffList("guard").size(), 2u);

    TestArmy resumed(tables, BattleField(), army.Save());
    EXPECT_EQ(resumed.MaxHealthOf(guard), 70);
    EXPECT_EQ(resumed.At({6, 0}).MaxHealth(), 115);
    EXPECT_EQ(resumed.controller.GetDefenceTowerSameTagCount("tower", 0), 2);

    army.buffs.RemoveBuff(1);
    army.Run(2);
    EXPECT_EQ(army.MaxHealthOf(guard), 60);
    EXPECT_EQ(tower.MaxHealth(), 105);
}

TEST(ArmyBuffs, UnitsComeUpToTheLimitAndRiseForNothing) {
    const ArmyTables tables({{"add_fight_unit", ""}, {"level_up_every_wave", "unit"}});
    TestArmy army(tables);
    for (const char* key : {"guard", "tower", "archer"}) {
        army.buffs.AddBuff(0, LocalPlayer, key);
        army.buffs.AddBuff(1, LocalPlayer, key);
    }
    const int ink = army.Left("ink");
    army.EndWave();
    EXPECT_EQ(army.model.CountGroupsAndTowers(LocalPlayer), 2);
    EXPECT_EQ(army.Living(), 3);
    EXPECT_EQ(army.model.GetDefenceTowerDaoByKey("tower")->level, 1);
    EXPECT_EQ(army.Left("ink"), ink);
}

TEST(ArmyBuffs, ATowerThatComesAgainOnlyRises) {
    TestArmy army(ArmyTables({{"add_fight_unit", ""}}));
    for (int time = 0; time < 2; ++time) army.buffs.AddBuff(0, LocalPlayer, "tower");
    army.Order(UnlockDefenceTower{.key = "tower"});
    EXPECT_EQ(army.model.GetDefenceTowerList().size(), 1u);
    EXPECT_EQ(army.model.GetDefenceTowerDaoByKey("tower")->level, 1);
}

TEST(ArmyBuffs, ACardThatHasLeftTheTableLeavesTheArmy) {
    ArmyTables tables({{"atk_rate", "unit,0.1"}});
    tables.Set<InGameBuffConfig>({{.id = 0, .buff_list = {0}}, {.id = 1, .buff_list = {0}}});
    TestArmy army(tables);
    army.Train(ArmyTables::Guards);
    for (const int id : {0, 1}) army.Order(AddHeroBuff{.id = id, .target = "guard"});
    tables.Set<InGameBuffConfig>({{.id = 0, .buff_list = {0}}});
    EXPECT_EQ(TestArmy(tables, BattleField(), army.Save()).model.GetTargetInGameBuffList("guard").size(), 1u);
}

TEST(EconomyRule, ADeficitBringsABuffWhileItLasts) {
    ArmyTables tables({{"atk_rate", "all,-0.1"}, {"atk_rate", "all,-0.2"}});
    tables.Change<ResourceConfig>([](ResourceConfig& resource) { resource.score = 2; });
    tables.Set<Parameters>({{.ECONOMY_SYS_LEVELS = {10, 20}, .ECONOMY_SYS_BUFF = {0, 1}}});
    TestArmy carefree(tables);
    tables.Set<DifficultySelectionConfig>({{.key = "economy_sys"}});
    TestArmy army(tables);
    for (const auto& [people, rows] : {std::pair<int, std::vector<int>>{-4, {}}, {-5, {0}}, {-10, {1}}, {0, {}}}) {
        for (TestArmy* town : {&army, &carefree}) {
            town->stock.OnMakeResourceModification({{"people", people - town->Left("people")}});
            town->Run(2);
        }
        EXPECT_EQ(army.BuffRows(), rows) << people;
        EXPECT_THAT(carefree.BuffRows(), IsEmpty());
    }
}

}  // namespace army_buffs_test
