/*
 * Tests how a soldier loses health to enemies and weapons, dies, recovers with time and is
 * rewarded for his own hits and kills. A test typically builds a Duel, queues attacks or hits in
 * the containers that the systems share, runs the system by hand at a chosen time and compares
 * health, components or events with numbers that follow from the buff rows. Incoming damage goes
 * through HealthAt, the rewards go through Hit.
 */
#include "sim/ecs/soldiers/soldier_under_attack_system.h"

#include <gtest/gtest.h>

#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/buffs/game_buff_sync_system.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/soldiers/drill_ground.h"

namespace soldier_under_attack_system_test {

// A guard with 60 health and the given buffs, and a distant enemy with 1000 health.
struct Duel : DrillGround {
    explicit Duel(DrillBuffs rows = {}) : DrillGround(DrillTables(rows)) {
        AddBuffs(int(rows.size()));
        guard = Enlist(1, "guard_lv1");
    }
    // Key 1 is the id under which the guard is enlisted. Entries wait in the map until HealthAt,
    // so two calls before it land in the same pass.
    void Attack(int damage) { Need<EnemyAttackSystem>().EnemySoldierAttackMap.Add(1, {enemy, damage}); }
    int& Health() { return Soldier(guard).Health; }
    int HealthAt(Fix now) {
        Pass<SoldierUnderAttackSystem>(now);
        // A single system runs here, so the maps are emptied by hand. Otherwise the same attack
        // would strike again at the next call.
        Need<EnemyAttackSystem>().EnemySoldierAttackMap.Clear();
        Need<WeaponHits>().WeaponsAttackSoldierMap.Clear();
        return Health();
    }

    // Lets the guard hit an enemy. Returns the number of weapons afterwards.
    size_t Hit(bool kills, int generation = 0, bool crit = false) {
        const SoldierHitEnemyInfo hit = {
            .Soldier = guard, .Position = Standing(Post), .Generation = generation, .Crit = crit, .Damage = 7};
        Need<EnemyHurtSystem>().SoldierHitEnemyList.Append(hit);
        // A kill goes into both lists, because it earns the reward of a hit as well as that of a
        // kill.
        if (kills) Need<EnemyHurtSystem>().SoldierKillEnemyList.Append(hit);
        Need<SoldierUnderAttackSystem>().AfterAllUpdate();
        return All<WeaponDataComponent>().size();
    }

    Entity enemy = Spawn(BattleTables::Dummy, {50, 50});
    Entity guard;
};

TEST(SoldierUnderAttackSystem, WeaponsHurtAtADiscountAsFarAsTheirRadius) {
    struct Case {
        int attack;
        Fix distance;
        int health;
    };
    // A positive attack counts by half: 10 costs 5, and the 1.5 of an attack of 3 become 2. The
    // radius includes its edge, so 2.5 is hit and 2.51 is not. An attack of -20 heals in full,
    // even past the maximum of 60.
    for (const Case& one : {Case{10, 0, 55}, Case{3, Fix(2.5), 58}, Case{10, Fix(2.51), 60}, Case{-20, 1, 80}}) {
        Duel duel;
        duel.Need<WeaponHits>().WeaponsAttackSoldierMap.Add(
            {.Position = Standing(duel.Post - Vector2d(one.distance, 0)), .Radius = Fix(2.5), .Atk = one.attack});
        EXPECT_EQ(duel.HealthAt(1), one.health);
        EXPECT_FALSE(duel.Of<SoldierHurtComponentData>(duel.guard).Hurt);
        // The next pass brings a health of 80 back to the maximum.
        EXPECT_LE(duel.HealthAt(2), 60);
    }
}

TEST(SoldierUnderAttackSystem, ArmourLessensAttacksAndThoseThatPassFireBack) {
    Duel duel({{"reduce_damage_rate", "all,0.25"},
               {"reduce_damage_value", "all,2"},
               {"back_fire_hp_rate", "all,0.25"},
               {"back_fire_damage_rate", "all,0.25"}});
    const auto thorns = [&] { return duel.Of<EnemyAttackComponent>(duel.enemy).Thorns; };
    // A quarter and 2 points off leave nothing of an attack of 2, so it neither marks the guard as
    // hurt nor fires back.
    duel.Attack(2);
    EXPECT_EQ(duel.HealthAt(1), 60);
    EXPECT_EQ(thorns(), 0);
    EXPECT_FALSE(duel.Of<SoldierHurtComponentData>(duel.guard).Hurt);

    duel.Attack(10);
    duel.Attack(3);
    // The 2 points come off each attack, not off their sum: 10 costs 6 and 3 costs 1.
    EXPECT_EQ(duel.HealthAt(2), 60 - 6 - 1);
    // Each attack that passes returns 250, a quarter of the enemy's 1000 health, and a share of
    // the damage, here 2 and 1.
    EXPECT_EQ(thorns(), 250 + 2 + 250 + 1);
}

TEST(SoldierUnderAttackSystem, DiesOnceAtZero) {
    Duel duel;
    const auto& deaths = duel.Hear<ON_SOLDIER_DEAD>();
    duel.Attack(60);
    duel.HealthAt(1);
    duel.Attack(5);
    EXPECT_EQ(duel.HealthAt(2), 0);
    duel.Need<SoldierUnderAttackSystem>().AfterAllUpdate();
    // The attack at time 2 meets a dead guard, so the time of death stays 1 and there is no second
    // event.
    EXPECT_EQ(duel.Soldier(duel.guard).DeadTime, 1);
    EXPECT_EQ(duel.Of<UnitAnimation>(duel.guard).clip, UnitClip::DIE);
    ASSERT_EQ(deaths.size(), 1);
    EXPECT_EQ(deaths[0].position, Standing(duel.Post));
}

TEST(SoldierUnderAttackSystem, RecoversInStepsThatComeSoonerWhenHurtOrBeset) {
    Duel duel({{"recover_hp_value", "all,1"},
               {"recover_hp_rate", "all,0.0625"},
               {"hp_recover_speed_when_hurt", "all,3,2"},
               {"hp_recover_sp_by_nearby_enemy", "all,0.5"}});
    duel.Health() = 10;
    // One step is 1 + 0.0625 * 60 = 4.75, of which 4 count. One second later is too soon for
    // another.
    EXPECT_EQ(duel.HealthAt(10), 14);
    EXPECT_EQ(duel.HealthAt(11), 14);

    duel.Attack(4);
    // The attack takes 4 and the step that is due by now returns 4, so the health looks unchanged.
    EXPECT_EQ(duel.HealthAt(12), 14);
    duel.Pass<GameBuffSyncSystem>(12);
    EXPECT_EQ(duel.HealthAt(Fix(12.3)), 18);
    EXPECT_EQ(duel.HealthAt(Fix(13.7)), 22);
    EXPECT_EQ(duel.HealthAt(Fix(14.3)), 22);

    duel.Of<SoldierCardComponentData>(duel.guard).NearbyEnemyCount = 2;
    EXPECT_EQ(duel.HealthAt(Fix(14.4)), 26);
}

TEST(SoldierUnderAttackSystem, CountsTheEnemiesWithinTheNearbyDistance) {
    Duel duel;
    // The first three are 3, 3 and about 2.83 tiles away and count, since the limit of 3 is
    // included. The last is just outside.
    for (const Vector2d offset : {Vector2d(3, 0), {0, -3}, {-2, 2}, {Fix(-3.01), 0}})
        duel.Spawn(BattleTables::Dummy, duel.Post + offset);
    duel.Run(1);
    EXPECT_EQ(duel.Of<SoldierCardComponentData>(duel.guard).NearbyEnemyCount, 3);
}

TEST(SoldierRewards, HitsAndKillsHealTheLivingAndAreAlwaysRecorded) {
    Duel duel({{"recover_value_when_hit", "all,1"},
               {"crit_recover_hp_rate", "all,0.25"},
               {"recover_when_kill_rate", "all,0.5"}});
    const auto& dealt = duel.Hear<ON_SOLDIER_DAMAGE_DEALT>();
    duel.Health() = 1;
    // From 1, a hit adds 1, a critical one also 0.25 * 60 = 15, and a kill 30. The last would
    // reach 49 + 46 = 95 and stops at the maximum of 60.
    for (const auto& [kills, crit, health] :
         {std::tuple{false, false, 2}, {false, true, 18}, {true, false, 49}, {true, true, 60}}) {
        duel.Hit(kills, 1, crit);
        EXPECT_EQ(duel.Health(), health);
    }

    // This pass registers the death. The dead guard's hits of 3 and 7 are still reported as one
    // sum of 10, while the hit without a soldier is dropped.
    duel.Health() = 0;
    duel.HealthAt(1);
    duel.Need<EnemyHurtSystem>().SoldierHitEnemyList.Append({.Soldier = duel.guard, .Damage = 3});
    duel.Need<EnemyHurtSystem>().SoldierHitEnemyList.Append({.Soldier = Entity(), .Damage = 100});
    duel.Hit(true);
    EXPECT_EQ(duel.Health(), 0);
    ASSERT_EQ(dealt.size(), 5);
    EXPECT_EQ(dealt.back().key, "guard");
    EXPECT_EQ(dealt.back().damage, 10);
}

TEST(SoldierRewards, OnlyItsOwnAttacksLaunchFurtherWeapons) {
    Duel duel({{"new_weapon_when_hit", "all,2,3,4"},
               {"new_weapon_rate_when_hit", "all,2,1"},
               {"new_weapon_rate_when_hit", "all,2,0"}});
    EXPECT_EQ(duel.Hit(false, 1), 0);
    // Three weapons come from the first row, one from the rate of 1 and none from the rate of 0.
    // They carry generation 1, whose hits launch nothing, so the chain ends there.
    ASSERT_EQ(duel.Hit(false), 4);
    const auto& weapon = duel.Of<WeaponDataComponent>(duel.All<WeaponDataComponent>().front());
    EXPECT_EQ(weapon.Generation, 1);
    EXPECT_NEAR(double(Vector2d::Distance(OnGround(weapon.End), duel.Post)), 4, 0.01);
}

TEST(SoldierRewards, TheWeaponOfAKillCoolsDown) {
    Duel duel({{"new_weapon_when_kill", "all,2,4,5"}});
    // The cooldown also runs at the start of the match, so the first kill launches nothing.
    EXPECT_EQ(duel.Hit(true), 0);
    duel.Run(51);
    // A kill of generation 1 launches nothing and does not use up the cooldown, as the next kill
    // shows.
    EXPECT_EQ(duel.Hit(true, 1), 0);
    EXPECT_EQ(duel.Hit(true), 1);
    EXPECT_EQ(duel.Hit(true), 1);
}

}  // namespace soldier_under_attack_system_test
