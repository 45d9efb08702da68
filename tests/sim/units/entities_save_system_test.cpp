#include "sim/units/entities_save_system.h"

#include <gtest/gtest.h>

#include "sim/ecs/test_battle.h"

namespace entities_save_system_test {

using enum BattleTables::EnemyId;

std::vector<EnemyDao> Enemies(TestBattle& battle) { return battle.Need<EntitiesSaveSystem>().GetEnemyDaoList(); }

TEST(EntitiesSaveSystem, KeepsTheLivingSmallOnesInTenths) {
    TestBattle battle;
    battle.Of<Agent>(battle.Spawn(Walker, {Fix(2.25), Fix(2.35)})).Velocity = {-1, 0};
    battle.HealthOf(battle.Spawn(Walker, {Fix(-0.05), 3})) = 1;
    battle.HealthOf(battle.Spawn(Walker, {4, 4})) = 0;
    battle.spawner.GenerateLogicOnlyEnemyEntity({});

    const std::vector<EnemyDao> saved = Enemies(battle);
    ASSERT_EQ(saved.size(), 2u);
    EXPECT_EQ(saved[0].pos, (TileIndex{22, 24}));
    EXPECT_EQ(saved[0].euler_y, 2700);
    EXPECT_EQ(saved[1].pos, (TileIndex{0, 30}));
}

TEST(EntitiesSaveSystem, TenReloadsChangeNothing) {
    TestBattle battle;
    for (int i = 0; i < 200; ++i) {
        battle.HealthOf(battle.spawner.SpawnEnemyById({.EnemyId = i % 3,
                                                       .WaveId = i % 5 - 1,
                                                       .Position = {Fix(i % 20) / 3 - 2, 1, Fix(i / 20) / 3 + 9},
                                                       .Buff = {2, 3, Fix(1.1), Fix(0.9), 0},
                                                       .MapIndex = i % 4 - 1,
                                                       .Invincible = i % 7 == 0})) = 1 + i % 9;
    }
    battle.Run(10);
    const std::string before = WriteJson(Enemies(battle));
    RunSave save = battle.Save();
    for (int reload = 0; reload < 10; ++reload) {
        TestBattle resumed(BattleTables(), BattleField(), save);
        ASSERT_EQ(WriteJson(Enemies(resumed)), before);
        save = resumed.Save();
    }
}

TEST(EntitiesSaveSystem, AnEnemyWhoseRowIsGoneIsLeftOut) {
    TestBattle battle;
    battle.Spawn(Brute, {5, 5});
    battle.Spawn(Walker, {7, 7});
    BattleTables fewer;
    fewer.Set<EnemyConfig>({{.key = "walker"}});
    TestBattle resumed(fewer, BattleField(), battle.Save());
    EXPECT_EQ(Enemies(resumed).size(), 1u);
}

}  // namespace entities_save_system_test
