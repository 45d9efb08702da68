#include "sim/units/soldiers/soldier_groups.h"

#include <gmock/gmock.h>

#include <set>

#include "sim/ecs/movement/people_rush_system.h"
#include "sim/units/soldiers/fight_unit_constraints.h"
#include "sim/units/soldiers/test_army.h"

namespace soldier_groups_test {

using testing::ElementsAre;

size_t CountPlaces(const SoldierModel& model) {
    std::set<std::pair<int, int>> places;
    for (const auto& [id, soldier] : model.GetAllSoldierList()) {
        if (soldier.target != SoldierCell::None()) places.insert({soldier.target.x, soldier.target.y});
    }
    return places.size();
}

TEST(SoldierGroups, EverySoldierWalksToAPlaceOfHisOwn) {
    ArmyTables tables;
    tables.Change<SoldierGroupConfig>([](SoldierGroupConfig& group) { group.soldier_count_list = {2, 5}; });
    TestArmy army(tables);
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    const SoldierGroupDao& archers = army.Train(ArmyTables::Archers);
    EXPECT_EQ(archers.groupId, 1);
    EXPECT_NE(archers.nameId, guards.nameId);
    EXPECT_EQ(CountPlaces(army.model), 4u);
    EXPECT_THAT(army.model.GetSoldierTypeList(), ElementsAre(0, 2));
    army.Run(50);
    for (const auto& [id, soldier] : army.model.GetAllSoldierList()) {
        EXPECT_TRUE(army.Need<MapGrid>().IsWalkable(soldier.target.WeighedTile(), NavMap::Soldier));
        EXPECT_LT(Vector2d::DistanceSqr(soldier.position, soldier.target.Middle()), Fix::PointOne);
    }
    EXPECT_EQ(army.Train(ArmyTables::Guards).groupId, 2);  // There are three groups now, but only two leader names.

    TestArmy growing(tables);
    growing.Train(ArmyTables::Guards);
    growing.Order(UpgradeSoldierGroup{.groupId = 0});
    growing.Run(1);
    EXPECT_EQ(CountPlaces(growing.model), 5u);
}

TEST(SoldierGroups, TheDeadReturnOneByOne) {
    TestArmy army;
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    for (const SoldierDao* soldier : guards.soldiers) army.Kill(*soldier);
    army.Run(2);
    std::vector<int> ticksOfReturn;
    for (int tick = 1, living = 0; tick < 100; ++tick) {
        army.Run(1);
        if (std::exchange(living, army.Living()) != army.Living()) ticksOfReturn.push_back(tick);
    }
    EXPECT_THAT(ticksOfReturn, ElementsAre(31, 62));
    EXPECT_EQ(guards.soldiers[1]->health, 60);
    EXPECT_EQ(army.controller.GetAllFightUnitCount(0), 2);
}

TEST(SoldierGroups, TheRebornReturnToAGroupBesideALake) {
    ArmyTables tables;
    tables.Set<TerrainConfig>({{.terrain = TileType::WATER, .soldier_weight = BlockedWeight}});
    BattleField field;
    for (int x = 0; x < BattleField::Width; ++x) field.Ground({x, 41}) = TileType::WATER;
    TestArmy army(tables, field);
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    for (int place = 0; place < 2; ++place)
        army.entities.SetSoldierTargetById({39 + place, 39}, guards.soldiers[size_t(place)]->soldier_id);
    army.Run(100);
    const SoldierDao& reborn = *guards.soldiers[0];
    army.Kill(reborn);
    army.Run(150);
    ASSERT_FALSE(reborn.IsDead());
    EXPECT_LT(Vector2d::DistanceSqr(reborn.position, guards.soldiers[1]->position), 5);
}

TEST(SoldierGroups, OneWhoIsRebornOnTheSpotKeepsHisHealth) {
    TestArmy army({{"reborn_rate", "all,1"}});
    army.buffs.AddBuff(0);
    const SoldierDao& soldier = *army.Train(ArmyTables::Guards).soldiers[0];
    army.Run(20);
    army.Kill(soldier);
    army.Run(2);
    ASSERT_FALSE(soldier.IsDead());  // Depends on the seed: a rebirth has a chance of 0.8 at most.
    for (int tick = 0; tick < 15; ++tick, army.Run(1)) EXPECT_EQ(soldier.health, 60);
}

TEST(SoldierGroups, OneWhoDiesInARushIsRebornAtHisPost) {
    TestArmy army({{"reborn_rate", "all,1"}});
    army.buffs.AddBuff(0);
    const SoldierDao& soldier = *army.Train(ArmyTables::Guards).soldiers[0];
    army.Run(50);
    const Vector2d post = soldier.position;
    PeopleRushSystem::StartRushHelper(
        army.Of<RushComponentData>(army.entities.GetSoldierEntityById(soldier.soldier_id)),
        Standing(post + Vector2d(3, 0)), Fix::PointOne, 1, 2);
    army.Run(5);
    army.Kill(soldier);
    army.Run(4);
    ASSERT_FALSE(soldier.IsDead());  // Depends on the seed: a rebirth has a chance of 0.8 at most.
    EXPECT_LT(Vector2d::Distance(soldier.position, post), Fix::PointOne);
}

TEST(SoldierGroups, WhoeverIsNewRisenOrUpgradedHasTheHealthOfHisBuffs) {
    TestArmy army({{"max_hp_rate", "all,0.5"}});
    army.buffs.AddBuff(0);
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    const auto isWhole = [&] {
        army.Run(1);
        return army.Living() == int(guards.soldiers.size()) &&
               std::ranges::all_of(guards.soldiers, [&](const SoldierDao* soldier) {
                   return soldier->health == army.MaxHealthOf(*soldier);
               });
    };
    EXPECT_TRUE(isWhole());
    army.Kill(*guards.soldiers[0]);
    army.Run(40);
    EXPECT_TRUE(isWhole()) << "risen";
    army.Order(UpgradeSoldierGroup{.groupId = 0});
    EXPECT_TRUE(isWhole()) << "upgraded";
    EXPECT_EQ(army.model.GetSoldierTotalHealth(), 3 * 135);
}

TEST(SoldierGroups, AnUpgradeChangesTheLivingAndTheirBuffs) {
    ArmyTables tables({{"atk_rate", "guard,0.1"}, {"atk_rate", "guard,0.2"}, {"add_soldier_count", "guard,1"}});
    tables.Change<SoldierConfig>([](SoldierConfig& row) {
        row.buffs = row.id == ArmyTables::Guard ? std::vector{0, 1} : std::vector{1, 2};
    });
    TestArmy army(tables);
    SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    army.Kill(*guards.soldiers[0]);
    army.Run(2);
    const int ink = army.Left("ink");
    for (int twice = 0; twice < 2; ++twice) army.Order(UpgradeSoldierGroup{.groupId = 0});
    EXPECT_EQ(guards.level, 1);
    EXPECT_EQ(army.Left("ink"), ink - 1);
    EXPECT_THAT(army.BuffRows(), ElementsAre(1, 2));
    EXPECT_EQ(guards.soldiers.size(), 4u);  // Three soldiers from the level and one from its buff.
    EXPECT_EQ(guards.soldiers[0]->key, "guard_lv1");
    EXPECT_EQ(army.MaxHealthOf(*guards.soldiers[1]), 90);
    EXPECT_EQ(army.model.GetSoldierTotalHealth(), 360);

    army.groups.DowngradeSoldierGroup(guards);
    EXPECT_EQ(guards.level, 0);
    EXPECT_EQ(army.model.PeekFromDowngradeGroupList(), 0);
}

TEST(SoldierGroups, BuffsChangeTheSizeAndTheDeadGoFirst) {
    TestArmy army({{"add_soldier_count", "blade,2"}, {"add_soldier_count", "all,-5"}});
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    army.buffs.AddBuff(0);
    army.Kill(*guards.soldiers[0]);
    army.Run(2);
    army.buffs.RemoveBuff(0);
    army.Run(1);
    ASSERT_EQ(guards.soldiers.size(), 2u);
    EXPECT_EQ(guards.soldiers[0]->soldier_id, 1);
    EXPECT_EQ(guards.soldiers[1]->soldier_id, 2);

    army.buffs.AddBuff(1);
    army.Run(20);
    EXPECT_EQ(army.All<SoldierComponentData>().size(), 1u);
    army.buffs.RemoveBuff(1);
    army.Run(1);
    EXPECT_EQ(army.Living(), 2);
}

TEST(SoldierGroups, ATermOfRebirthStartsAtOneAndStays) {
    TestArmy army({{"reborn_speed_up", "all,0.25"}});
    const SoldierGroupConfig& guards = *army.Train(ArmyTables::Guards).config;
    army.buffs.AddBuff(0);
    EXPECT_EQ(army.groups.GetSoldierRebornSpeed(0, guards), Fix(1.75));
    army.buffs.RemoveBuff(0);
    army.Run(1);
    EXPECT_EQ(army.groups.GetSoldierRebornSpeed(0, guards), Fix(2));
}

TEST(SoldierGroups, ConstraintsTellWhatAUnitIs) {
    TestArmy army;
    const Configurator& tables = army.Need<MatchTables>().Of(LocalPlayer);
    SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    EXPECT_EQ(ConstraintOf(guards, -1, tables).Constraint, 2 + 8 + 16 + 128 + 256);
    EXPECT_EQ(ConstraintOf(guards, 0, tables).Constraint, 2 + 8 + 16 + 64 + 128 + 256);
    EXPECT_EQ(ConstraintOf(guards, -1, tables).Constraint, 2 + 8 + 16 + 64 + 128 + 256);
    army.Order(UnlockDefenceTower{.key = "tower"});
    EXPECT_EQ(ConstraintOf(*army.model.GetDefenceTowerDaoByKey("tower"), tables).Constraint, 4 + 32 + 128 + 256);
}

TEST(SoldierGroups, ANewGroupFindsRoomEvenIfOthersEncloseTheNearestFreePlace) {
    ArmyTables tables;
    tables.Change<SoldierGroupConfig>([](SoldierGroupConfig& group) { group.soldier_count_list = {4, 4}; });
    TestArmy army(tables);
    const SoldierGroupDao& guards = army.Train(ArmyTables::Guards);
    constexpr TileIndex Nearest = {29, 29};
    for (size_t side = 0; side < 4; ++side) {
        const TileIndex place = Nearest + MapAlgorithms::NeighborOffsetList4[side];
        army.entities.SetSoldierTargetById({place.x, place.y}, guards.soldiers[side]->soldier_id);
    }
    const SoldierGroupDao& archers = army.Train(ArmyTables::Archers);
    EXPECT_EQ(archers.soldiers[0]->target, SoldierCell(Nearest.x, Nearest.y));
    EXPECT_EQ(CountPlaces(army.model), 8u);
}

}  // namespace soldier_groups_test
