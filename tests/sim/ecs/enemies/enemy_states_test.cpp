#include <gtest/gtest.h>

#include "sim/data/rows/land_rows.h"
#include "sim/ecs/enemies/enemy_stuck_detect_system.h"
#include "sim/ecs/enemies/enemy_wake_up_system.h"
#include "sim/ecs/test_battle.h"

namespace enemy_states_test {

using enum BattleTables::EnemyId;

TEST(EnemyShowSystem, AnEnemyComesOutOfTheFogAsItWas) {
    TestBattle battle;
    battle.Need<MapGrid>().state[{9, 4}] = TileState::Hidden;
    const auto hide = [&](Vector2d place) {
        return battle.spawner.SpawnEnemyById({.EnemyId = Dummy, .Position = Standing(place), .Invincible = true});
    };
    const Entity inFog = hide({Fix(9.49), Fix(3.5)}), onRim = hide({-Fix::Half, 8}), outside = hide({Fix(-0.51), 12});
    battle.HealthOf(inFog) = 5;
    battle.Run(2);
    EXPECT_TRUE(battle.Of<EnemyHideComponentData>(inFog).Hidden);
    EXPECT_FALSE(battle.Of<EnemyHideComponentData>(onRim).Hidden);
    EXPECT_TRUE(battle.Of<EnemyHideComponentData>(outside).Hidden);

    battle.Need<MapGrid>().state[{9, 4}] = TileState::Unlocked;
    battle.Run(1);
    EXPECT_FALSE(battle.Of<EnemyHideComponentData>(inFog).Hidden);
    EXPECT_EQ(battle.HealthOf(inFog), 5);
    EXPECT_TRUE(battle.Of<EnemyAttackComponent>(inFog).Invincible);
}

TEST(EnemyStuckDetectSystem, ThirtyTicksInARowKill) {
    for (const TileType ground : {TileType::WATER, TileType::TREE}) {
        BattleField field;
        field.Ground({9, 9}) = ground;
        TestBattle battle(BattleTables(), field);
        const Entity enemy = battle.Spawn(Dummy, {});
        const auto stay = [&](Vector2d place, int ticks) {
            battle.Of<FixedPosition>(enemy).Position = Standing(place);
            for (; ticks > 0; --ticks) battle.Need<EnemyStuckDetectSystem>().OnFixedUpdate(0, Fix::PointOne);
        };
        stay({9, 9}, 29);
        stay({Fix(9.5), 9}, 1);
        stay({9, 9}, 29);
        EXPECT_EQ(battle.HealthOf(enemy), 1000);
        stay({9, 9}, 1);
        EXPECT_EQ(battle.HealthOf(enemy), -1);
        EXPECT_TRUE(battle.Of<EnemyAttackComponent>(enemy).Stuck);
    }
}

TEST(EnemyStuckDetectSystem, NoEnemyStaysOnARockOrShutInByRocks) {
    BattleTables tables;
    tables.Set<TerrainConfig>({{.terrain = TileType::STONE, .enemy_weight = 0}});
    BattleField field;
    ForEachTile(7, [&](TileIndex offset) { field.Ground(offset + TileIndex{7, 7}) = TileType::STONE; });
    field.Ground({10, 10}) = TileType::LAND;
    TestBattle battle(tables, field);
    const Entity onRock = battle.Spawn(BattleTables::Walker, {8, 8}),
                 shutIn = battle.Spawn(BattleTables::Walker, {10, 10});
    const Entity beside = battle.Spawn(Dummy, {6, 6});
    battle.Run(32);
    EXPECT_FALSE(battle.world.Exists(onRock));
    EXPECT_FALSE(battle.world.Exists(shutIn));
    EXPECT_TRUE(battle.world.Exists(beside));
}

TEST(EnemyWakeUpSystem, WakesThoseThatStandThereThenAndNoLaterOnes) {
    TestBattle battle;
    const auto sleeper = [&](Vector2d place) {
        return battle.spawner.SpawnEnemyById({.Position = Standing(place), .Idle = true});
    };
    const Entity early = sleeper({5, 5});
    battle.Run(3);
    EXPECT_EQ(battle.PlaceOf(early), Vector2d(5, 5));
    battle.Need<EnemyWakeUpSystem>().WakeUp();
    battle.Run(1);
    EXPECT_NE(battle.PlaceOf(early), Vector2d(5, 5));
    const Entity late = sleeper({9, 9});
    battle.Run(3);
    EXPECT_EQ(battle.PlaceOf(late), Vector2d(9, 9));
}

}  // namespace enemy_states_test
