#include <gtest/gtest.h>

#include "sim/ecs/soldiers/drill_ground.h"

// Soldiers against enemies, with all systems running.
namespace skirmish_test {

TEST(Skirmish, EachKindOfSoldierKillsAnEnemyAndIsAtItsPostAfterwards) {
    for (const std::string_view key : {"guard_lv1", "archer_lv1"}) {
        DrillGround ground;
        const Entity soldier = ground.Enlist(1, key);
        const Entity enemy = ground.Spawn(BattleTables::Dummy, ground.Post + Vector2d(Fix(1.5), 0));
        ground.HealthOf(enemy) = 20;
        ground.Of<EnemyAttackComponent>(enemy).LastAttackTime = 1000;  // Keeps it from striking back.
        const auto& dealt = ground.Hear<ON_SOLDIER_DAMAGE_DEALT>();
        ground.Run(120);

        int64_t damage = 0;
        for (const SoldierDamageArg& one : dealt) damage += one.damage;
        EXPECT_EQ(damage, 20) << key;
        EXPECT_FALSE(ground.world.Exists(enemy)) << key;
        EXPECT_EQ(ground.PlaceOf(soldier), ground.Post) << key;
        EXPECT_FALSE(ground.Of<FixedPosition>(soldier).Lock) << key;
    }
}

TEST(Skirmish, CalledAwayAtAnyMomentOfAFightHeWalksTheWholeWay) {
    const SoldierCell post = SoldierCell::At(DrillGround::Post), faraway = {20, 40};
    for (int moment = 10; moment < 35; ++moment) {
        DrillGround ground;
        const Entity guard = ground.Enlist(1, "guard_lv1");
        ground.army.SetSoldierTargetById(post, 1);
        ground.Spawn(BattleTables::Dummy, ground.Post + Vector2d(Fix(1.5), 0));
        ground.Run(moment);

        ground.army.SetSoldierTargetById(faraway, 1);
        for (int tick = 0; tick < 130; ++tick) {
            const Vector2d before = ground.PlaceOf(guard);
            ground.Run(1);
            ASSERT_LT(Vector2d::Distance(ground.PlaceOf(guard), before), Fix::One) << moment;
        }
        EXPECT_EQ(SoldierCell::At(ground.PlaceOf(guard)), faraway) << moment;
    }
}

TEST(Skirmish, ABloodyOneEndsAlikeWithAnyNumberOfWorkers) {
    const auto hashOfFight = [](int workers) {
        DrillGround ground({{"back_fire_damage_rate", "guard,0.5"},
                            {"add_weapon_count", "archer,1"},
                            {"new_weapon_when_kill", "all,2,2,1"},
                            {"hold_still", "all,1,0,3"}},
                           BattleField(), workers);
        ground.AddBuffs(4);
        for (int id = 0; id < 150; ++id)
            ground.Enlist(id, id % 2 ? "archer_lv1" : "guard_lv1", {18 + id / 30, 15 + id % 30});
        for (int count = 0; count < 300; ++count) ground.Spawn(BattleTables::Brute, {16 - count / 30, 15 + count % 30});
        const auto& deaths = ground.Hear<ON_SOLDIER_DEAD>();
        const auto& dealt = ground.Hear<ON_SOLDIER_DAMAGE_DEALT>();
        ground.Run(150);
        EXPECT_FALSE(deaths.empty());
        EXPECT_FALSE(dealt.empty());
        return ground.Hash().SharedValue();
    };
    EXPECT_EQ(hashOfFight(1), hashOfFight(8));
}

}  // namespace skirmish_test
