#include "sim/ecs/movement/local_avoid_system.h"

#include <gtest/gtest.h>

#include "sim/data/rows/land_rows.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/test_battle.h"
#include "support/allocation_counter.h"

namespace local_avoid_system_test {

using enum BattleTables::EnemyId;

// Spawns an enemy that follows the lane of the western spawn group.
Entity SpawnInLane(TestBattle& battle, Vector2d place, EnemyBuffComponentData buff = {}) {
    return battle.spawner.SpawnEnemyById({.Position = Standing(place), .Buff = buff, .MapIndex = 0});
}

void SpawnCrowd(TestBattle& battle, int count) {
    for (int i = 0; i < count; ++i) SpawnInLane(battle, Vector2d(3, 27) + Vector2d(i / 20, i % 20) * Fix(0.31));
}

BattleTables WithBlockingWater() {
    BattleTables tables;
    tables.Set<TerrainConfig>({{.terrain = TileType::WATER, .enemy_weight = 0}});
    return tables;
}

BattleField WithPond() {
    BattleField field;
    ForEachTile(5, [&](TileIndex tile) { field.Ground(tile + TileIndex{13, 28}) = TileType::WATER; });
    return field;
}

TEST(LocalAvoidSystem, AWaveSlowsAnEnemyButDoesNotHurryIt) {
    for (const auto& [rate, speed] : {std::pair(1.0, 1.0), {0.5, 0.5}, {3.0, 1.0}}) {
        TestBattle battle;
        const Entity enemy = SpawnInLane(battle, {5, 30}, {.MovingSpeedRate = Fix(rate)});
        battle.Of<FixedPosition>(enemy).Position.y = 3;
        battle.Run(10);
        EXPECT_NEAR(double(battle.PlaceOf(enemy).x), 5 + speed, 1e-3);
        EXPECT_EQ(battle.PlaceOf(enemy).y, 30);
        EXPECT_EQ(battle.Of<FixedPosition>(enemy).Position.y, 1);
    }
}

TEST(LocalAvoidSystem, FromOffTheMapItHeadsForTheMiddle) {
    TestBattle battle;
    const Entity enemy = battle.Spawn(Walker, {-10, 0});
    battle.Run(10);
    EXPECT_NEAR(double(battle.PlaceOf(enemy).x), -9.2, 0.02);
    EXPECT_NEAR(double(battle.PlaceOf(enemy).y), 0.6, 0.02);
}

TEST(LocalAvoidSystem, ALongStepIsCutWhereTheWayTurns) {
    TestBattle battle;
    const Entity straight = SpawnInLane(battle, {5, 30}), turning = SpawnInLane(battle, {-2, 30});
    for (const Entity enemy : {straight, turning}) battle.Of<Agent>(enemy).MaxSpeed = 30;
    battle.Run(1);
    EXPECT_NEAR(double(battle.PlaceOf(straight).x), 8, 0.01);
    EXPECT_NEAR(double(battle.PlaceOf(turning).x), -1, 0.01);
}

TEST(LocalAvoidSystem, ACrowdSpreadsAndGoesRoundAPondWithDryFeet) {
    TestBattle battle(WithBlockingWater(), WithPond());
    SpawnCrowd(battle, 100);
    const std::vector<Entity> enemies = battle.All<Agent>();
    for (int tick = 0; tick < 600; ++tick) {
        battle.Need<EnemySpaceDivisionSystem>().OnFixedUpdate(0, Fix::PointOne);
        battle.Need<LocalAvoidSystem>().OnFixedUpdate(0, Fix::PointOne);
        for (const Entity enemy : enemies)
            ASSERT_EQ(battle.Need<MapGrid>().GetTerrainByIndex(TileAt(battle.PlaceOf(enemy))), TileType::LAND);
    }
    for (const Entity a : enemies) {
        EXPECT_GT(double(battle.PlaceOf(a).x), 18) << battle.PlaceOf(a).ToString();
        for (const Entity b : enemies)
            ASSERT_TRUE(a == b || Vector2d::Distance(battle.PlaceOf(a), battle.PlaceOf(b)) > Fix(0.3));
    }
}

// Saves keep places in tenths of a tile, so the enemy stands exactly on the line that leads to the pond's corner.
TEST(LocalAvoidSystem, AnEnemyOfASavedRunGetsPastACorner) {
    BattleField field;
    field.Ground({13, 29}) = TileType::WATER;
    TestBattle battle(WithBlockingWater(), field);
    const Entity enemy = battle.spawner.SpawnEnemyByEnemyDao(
        {.pos = {120, 295}, .health = 7, .configId = Walker, .map_index = 0, .moving_speed_rate = 1});
    battle.Run(50);
    EXPECT_GT(double(battle.PlaceOf(enemy).x), 14);
}

TEST(LocalAvoidSystem, AnyNumberOfWorkersGivesOneMarch) {
    const auto march = [](int workers) {
        TestBattle battle(WithBlockingWater(), WithPond(), {}, workers);
        SpawnCrowd(battle, 500);
        battle.Run(40);
        return battle.Hash().SharedValue();
    };
    EXPECT_EQ(march(1), march(8));
}

TEST(LocalAvoidSystem, AMarchAllocatesNothing) {
    TestBattle battle;
    battle.Run(500);
    SpawnCrowd(battle, 200);
    battle.Run(20);
    const AllocationCounter allocations;
    battle.Run(50);
    EXPECT_EQ(allocations.Count(), 0);
}

}  // namespace local_avoid_system_test
