#include <gtest/gtest.h>

#include "sim/data/rows/land_rows.h"
#include "sim/ecs/movement/people_rush_system.h"
#include "sim/ecs/movement/people_walk_system.h"
#include "sim/ecs/test_battle.h"

namespace people_movement_test {

// Runs only the systems for walking and rushing. The cell (50, 50) is an island.
struct PeopleMovement : testing::Test, TestBattle {
    static constexpr Fix Step = Fix::One >> 3;

    static BattleTables Tables() {
        BattleTables tables;
        tables.Set<TerrainConfig>({{.terrain = TileType::WATER, .soldier_weight = BlockedWeight}});
        return tables;
    }
    static BattleField Field() {
        BattleField field;
        ForEachTile(5, [&](TileIndex tile) { field.Ground(tile + TileIndex{49, 49}) = TileType::WATER; });
        field.Ground({51, 51}) = TileType::LAND;
        return field;
    }
    PeopleMovement() : TestBattle(Tables(), Field()) {}

    Entity Stand(SoldierCell cell) {
        return world.Create(SoldierComponentData(), WalkComponentData{.WalkerId = ++lastId, .Speed = 2},
                            RushComponentData(), FixedPosition{Standing(cell.Middle())}, UnitAnimation());
    }
    void Send(Entity walker, SoldierCell cell) {
        PeopleWalkSystem::SetTargetHelper(Of<WalkComponentData>(walker), cell.Corner());
    }
    void Rush(Entity rusher, Vector2d target, Fix forwardTime = 1) {
        PeopleRushSystem::StartRushHelper(Of<RushComponentData>(rusher), Standing(target), forwardTime, Fix::Half, 2);
    }
    void Pass(int ticks) {
        for (; ticks > 0; --ticks) {
            now += Step;
            Need<PeopleWalkSystem>().AfterAllUpdate();
            Need<PeopleRushSystem>().OnFixedUpdate(now, Step);
            Need<PeopleWalkSystem>().OnFixedUpdate(now, Step);
            world.DestroyWaiting();
        }
    }
    bool IsWalking(Entity walker) { return Of<WalkComponentData>(walker).Walking; }
    bool IsAt(Entity unit, SoldierCell cell) { return Vector2d::Distance(PlaceOf(unit), cell.Middle()) < Fix(0.11); }

    int lastId = 0;
    Fix now;
};

TEST_F(PeopleMovement, AWalkerGoesRoundABuildingWhereItStands) {
    Put(SmallTownTables::House, {-20, -20});  // The middle of the house is also the middle of the cell (10, 10).
    const Entity walker = Stand({7, 10});
    Send(walker, {13, 10});
    for (int tick = 0; tick < 40; ++tick) {
        Pass(1);
        ASSERT_GT(Vector2d::Distance(PlaceOf(walker), SoldierCell{10, 10}.Middle()), Fix(0.9));
    }
    EXPECT_TRUE(IsAt(walker, {13, 10}));
    EXPECT_FALSE(IsWalking(walker));
}

TEST_F(PeopleMovement, ALongStepEndsOnThePoint) {
    const Entity walker = Stand({7, 10});
    Of<WalkComponentData>(walker).Speed = 100;
    Send(walker, {10, 10});
    Pass(2);
    EXPECT_EQ(PlaceOf(walker), (SoldierCell{10, 10}.Middle()));
}

TEST_F(PeopleMovement, SearchesAreRationedAndANewOrderVoidsOneThatWaits) {
    std::vector<Entity> walkers;
    for (int y = 10; y < 14; ++y) Send(walkers.emplace_back(Stand({5, y})), {50, y});
    Pass(1);
    Send(walkers[0], {5, 8});
    Pass(1);
    // Only three paths of 45 cells are found in a tick, so the first walker's old search still waits.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(IsAt(walkers[size_t(i)], {5, 10 + i}), i == 0);
    Pass(12);
    EXPECT_TRUE(IsAt(walkers[0], {5, 8}));
}

TEST_F(PeopleMovement, WithoutAWayHeStaysAndFightsWhereHeIs) {
    const Entity stranded = Stand({7, 10}), other = Stand({7, 12});
    Send(stranded, {50, 50});
    Send(other, {9, 12});
    Pass(2);
    EXPECT_FALSE(IsWalking(stranded));
    EXPECT_FALSE(IsAt(other, {7, 12}));
    Rush(stranded, {8, 10});
    Pass(30);
    EXPECT_TRUE(IsAt(stranded, {7, 10}));
}

TEST_F(PeopleMovement, ACorpseLiesStillUntilItIsRemoved) {
    const Entity walker = Stand({7, 10});
    Send(walker, {20, 10});
    Pass(5);
    const Vector2d place = PlaceOf(walker);
    Of<SoldierComponentData>(walker).DeadTime = now;
    Pass(5);
    EXPECT_EQ(PlaceOf(walker), place);
    Of<WalkComponentData>(walker).Dead = true;
    Pass(1);
    EXPECT_FALSE(world.Exists(walker));
}

TEST_F(PeopleMovement, ARushGoesOutWaitsAndComesHome) {
    const Entity rusher = Stand({3, 3});
    Of<WalkComponentData>(rusher).Target = {10, 10};
    const Vector2d home = SoldierCell{10, 10}.Middle(), target = home + Vector2d(4, 0);
    Rush(rusher, target);
    std::vector<int> arrivals;
    for (int eighths = 0; eighths <= 29; ++eighths) {
        Pass(1);
        RushComponentData& rush = Of<RushComponentData>(rusher);
        if (std::exchange(rush.RushingForwardEndTag, false)) arrivals.push_back(eighths);
        const double out = eighths < 8 ? eighths / 2.0 : std::clamp(4 - (eighths - 12) / 4.0, 0.0, 4.0);
        EXPECT_NEAR(double(PlaceOf(rusher).x - home.x), out, 0.01) << eighths;
        EXPECT_NEAR(double(PlaceOf(rusher).y - home.y), 0, eighths > 12 ? 0.25 : 0);
        EXPECT_EQ(rush.Rushing, eighths <= 28);
        EXPECT_EQ(Of<UnitAnimation>(rusher).clip == UnitClip::WALK, eighths > 12 && eighths <= 28);
        if (eighths == 3) Rush(rusher, {0, 0});
    }
    EXPECT_EQ(arrivals, std::vector{8});
    EXPECT_EQ(PlaceOf(rusher), home);
}

TEST_F(PeopleMovement, WithoutAnOrderHomeIsWhereHeStandsAndEachRushArrives) {
    const Entity rusher = Stand({7, 10});
    for (int rush = 0; rush < 2; ++rush) {
        Rush(rusher, {8, 10}, 0);
        Pass(1);
        EXPECT_TRUE(std::exchange(Of<RushComponentData>(rusher).RushingForwardEndTag, false));
        Pass(20);
        EXPECT_TRUE(IsAt(rusher, {7, 10}));
    }
}

TEST_F(PeopleMovement, WhoDiesInARushLiesWhereHeFell) {
    const Entity rusher = Stand({7, 10});
    Rush(rusher, {9, 10});
    Pass(3);
    Of<SoldierComponentData>(rusher).DeadTime = now;
    Of<UnitAnimation>(rusher).Play(UnitClip::DIE, now);
    const Vector2d place = PlaceOf(rusher);
    Pass(30);
    EXPECT_EQ(PlaceOf(rusher), place);
    EXPECT_EQ(Of<UnitAnimation>(rusher).clip, UnitClip::DIE);
}

}  // namespace people_movement_test
