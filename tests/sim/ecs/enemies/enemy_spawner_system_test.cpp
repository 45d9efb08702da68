#include "sim/ecs/enemies/enemy_spawner_system.h"

#include <gtest/gtest.h>

#include "sim/ecs/test_battle.h"

namespace enemy_spawner_system_test {

TEST(EnemySpawnerSystem, AWaveScalesHealthButLeavesSome) {
    TestBattle battle;
    for (const auto& [rate, health] : {std::pair(1.0, 20), {0.33, 7}, {0.0, 1}}) {
        const Entity enemy = battle.spawner.SpawnEnemyById({.Buff = {.HealthRate = Fix(rate)}});
        EXPECT_EQ(battle.HealthOf(enemy), health);
        EXPECT_TRUE(battle.Of<EnemyHideComponentData>(enemy).Hidden);
    }
}

TEST(EnemySpawnerSystem, AnUnknownRowMakesNothing) {
    TestBattle battle;
    for (const int id : {-1, 99}) {
        EXPECT_EQ(battle.spawner.SpawnEnemyById({.EnemyId = id}), Entity());
        EXPECT_EQ(battle.spawner.SpawnEnemyByEnemyDao({.health = 1, .configId = id}), Entity());
        EXPECT_EQ(battle.spawner.GenerateLogicOnlyEnemyEntity({.ConfigId = id}), Entity());
    }
    EXPECT_TRUE(battle.All<EnemyAttackComponent>().empty());
}

TEST(EnemySpawnerSystem, ASavedEnemyIsHiddenWhereItsTileIsLocked) {
    TestBattle battle;
    const EnemyDao saved = {.pos = {25, 35}, .health = 7};
    const Entity seen = battle.spawner.SpawnEnemyByEnemyDao(saved);
    battle.Need<MapGrid>().state[{3, 4}] = TileState::Hidden;
    const Entity hidden = battle.spawner.SpawnEnemyByEnemyDao(saved);

    EXPECT_FALSE(battle.Of<EnemyHideComponentData>(seen).Hidden);
    EXPECT_TRUE(battle.Of<EnemyHideComponentData>(hidden).Hidden);
    EXPECT_LT(Vector2d::Distance(battle.PlaceOf(hidden), {Fix(2.5), Fix(3.5)}), Fix(0.05));
    EXPECT_EQ(battle.HealthOf(hidden), 7);
    EXPECT_EQ(battle.Of<EnemyExpComponent>(hidden).Value, Fix::One);
}

TEST(EnemySpawnerSystem, OneThatADamagedSavePutsFarOffTheMapComesBack) {
    TestBattle battle;
    const Entity enemy = battle.spawner.SpawnEnemyByEnemyDao(
        {.pos = {-2'000'000'000, 300}, .health = 7, .configId = BattleTables::Runner, .moving_speed_rate = 1});
    battle.Run(350);
    EXPECT_GT(battle.PlaceOf(enemy).x, Fix::Zero);
}

TEST(EnemySpawnerSystem, ALargeEnemysBodyHasNeitherTargetsNorAWave) {
    TestBattle battle;
    const Entity body = battle.spawner.GenerateLogicOnlyEnemyEntity({.ConfigId = BattleTables::Brute, .IsBoss = true});
    EXPECT_EQ(battle.HealthOf(body), 200);
    EXPECT_TRUE(battle.Of<EnemyAttackComponent>(body).Ignore);
    EXPECT_TRUE(battle.Of<EnemyHitFlyComponent>(body).Ignore);
    EXPECT_FALSE(battle.world.Has<EnemyAttackBuildingHitData>(body));
    EXPECT_FALSE(battle.world.Has<EnemyWaveComponent>(body));
}

}  // namespace enemy_spawner_system_test
