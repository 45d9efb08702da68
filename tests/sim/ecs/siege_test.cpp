#include <gtest/gtest.h>

#include "sim/ecs/enemies/kill_rewards.h"
#include "sim/ecs/soldiers/drill_ground.h"
#include "support/allocation_counter.h"

namespace siege_test {

using Tables = BattleTables;

DrillTables SiegeTables(int enemyHealth) {
    DrillTables tables;
    for (BuildingConfig& building : tables.buildings) building.health_max = 100'000;
    tables.Change<SoldierConfig>([](SoldierConfig& soldier) { soldier.health = 100'000; });
    tables.Change<EnemyConfig>([&](EnemyConfig& enemy) { enemy.health = enemyHealth, enemy.atk_duration = 2; });
    tables.Set<BuildingWeaponConfig>({{.key = "tower_lv1", .weapon_key = "stone", .atk_duration = 1, .atk_radius = 8}});
    return tables;
}

// 400 enemies come from the west against a wall with towers and soldiers behind it.
struct Siege : DrillGround {
    Siege(int enemyHealth, int workers) : DrillGround(SiegeTables(enemyHealth), BattleField(), workers) {
        for (int y = -12; y <= 12; ++y) Put(Tables::Wall, {-8, y});
        for (int y = -6; y <= 6; y += 3) Put(Tables::Tower, {-5, y});
        for (int id = 0; id < 20; ++id) Enlist(id, id % 2 ? "guard_lv1" : "archer_lv1", {Fix(22.5), 20 + id});
        for (int i = 0; i < 400; ++i) Spawn(i % 2, Vector2d(40 - i / 25, 48 + i % 25) * Fix::Half);
    }
};

TEST(Siege, IsBeatenOffAlikeWithAnyNumberOfWorkers) {
    Siege alone(20, 1), shared(20, 4);
    const auto& counts = alone.Hear<ADD_KILL_COUNT>();
    const auto& towerKills = alone.Hear<ON_BUILDING_KILL_ENEMY>();
    for (int second = 0; second < 120 && !alone.All<EnemyAttackComponent>().empty(); ++second) {
        alone.Run(10);
        shared.Run(10);
        ASSERT_EQ(alone.Hash().FullValue(), shared.Hash().FullValue()) << second;
    }
    int kills = 0;
    for (const AddKillCountArg& count : counts) kills += count.Count;
    EXPECT_EQ(kills, 400);
    EXPECT_FALSE(towerKills.empty());
}

// The first 1000 ticks may still allocate memory. The 300 ticks after them include the end of a day.
TEST(Siege, ASteadyTickAllocatesNothing) {
    Siege siege(1'000'000, 1);
    siege.Run(1000);
    const AllocationCounter allocations;
    siege.Run(300);
    EXPECT_EQ(allocations.Count(), 0);
    EXPECT_EQ(siege.All<EnemyAttackComponent>().size(), 400u);
}

}  // namespace siege_test
