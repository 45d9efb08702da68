#include <gtest/gtest.h>

#include "sim/ecs/soldiers/drill_ground.h"

namespace soldier_buffs_test {

TEST(SoldierBuffs, ReachThoseWhomTheyNameOneInATick) {
    DrillGround ground(DrillTables({{"atk_value", "all,1"},
                                    {"reborn_rate", "all,0.5"},
                                    {"atk_value", "guard,10"},
                                    {"atk_value", "bow,100"},
                                    {"atk_value", ",1000"}}),
                       SharedBattleField());
    const Entity guard = ground.Enlist(1, "guard_lv1", ground.Post, 7);
    const Entity archer = ground.Enlist(2, "archer_lv1", ground.Post, 7);
    const Entity ally = ground.Enlist(3, "guard_lv1", ground.Post, 8);
    ground.AddBuffs(5);
    const Entity late = ground.Enlist(4, "guard_lv1", ground.Post, 7);
    const auto values = [&] {
        std::vector<int> all;
        for (const Entity one : {guard, archer, ally, late}) all.push_back(ground.BuffsOf(one).AttackAddValue());
        return all;
    };
    for (const auto& expected : {std::vector{1, 1, 0, 11}, {11, 1, 0, 11}, {11, 101, 0, 11}, {11, 101, 0, 11}}) {
        ground.Run(1);
        EXPECT_EQ(values(), expected);
    }
    ground.buffs.RemoveBuff(0);
    ground.Run(1);
    EXPECT_EQ(values(), (std::vector{10, 100, 0, 10}));
}

TEST(SoldierBuffs, ATagGainedLaterBringsItsBuffsAndLosesThemAgain) {
    DrillGround ground(DrillTables({{"atk_value", "bow,1"}, {"moving_speed", "bow,0.5"}}));
    const Entity guard = ground.Enlist(1, "guard_lv1");
    ground.AddBuffs(1);
    ground.Run(1);
    ground.army.SetSoldierExtraTag(1, "bow");
    for (int twice = 0; twice < 2; ++twice) ground.army.AddSoldierBuffList(1, ground.buffs.GetBuffList());
    EXPECT_EQ(ground.BuffsOf(guard).AttackAddValue(), 1);

    ground.buffs.AddBuff(1);
    ground.buffs.RemoveBuff(0);
    ground.Run(2);
    EXPECT_EQ(ground.BuffsOf(guard).AttackAddValue(), 0);
    EXPECT_EQ(ground.Of<WalkComponentData>(guard).RealMovingSpeed(), 3);
}

TEST(SoldierBuffs, ALargerMaximumHealsByItsShareAndIsCutWhenItEnds) {
    DrillGround ground(DrillTables({{"max_hp_rate", "all,0.5"}, {"max_hp_value", "all,20"}}));
    const Entity guard = ground.Enlist(1, "guard_lv1");
    ground.Soldier(guard).Health = 40;
    ground.AddBuffs(2);
    ground.Run(2);
    EXPECT_EQ(ground.Soldier(guard).Health, 70) << "points heal nobody";
    EXPECT_EQ(ground.army.GetSoldierMaxHealthById(1), 110);
    ground.buffs.RemoveBuff(1);
    ground.Run(1);
    ground.buffs.RemoveBuff(0);
    ground.Run(1);
    EXPECT_EQ(ground.Soldier(guard).Health, 60);
}

TEST(SoldierBuffs, HoldingStillStacksUntilTheFirstStepOrTheEnd) {
    DrillGround ground(DrillTables({{"hold_still", "all,2,1,3"}, {"atk_value", "all,1"}}));
    ground.AddBuffs(2);  // While a soldier holds still, the first buff gives him stacks of the second.
    const Entity guard = ground.Enlist(1, "guard_lv1");
    const auto stacksAfter = [&](int ticks) {
        ground.Run(ticks);
        return ground.BuffsOf(guard).AttackAddValue() - 1;
    };
    EXPECT_EQ(stacksAfter(21), 0);  // In his first tick, the soldier counts as moving.
    EXPECT_EQ(stacksAfter(1), 1);
    EXPECT_EQ(stacksAfter(21), 2);
    EXPECT_EQ(stacksAfter(100), 3);

    ground.Of<FixedPosition>(guard).Position.x += 1;
    EXPECT_EQ(stacksAfter(1), 0);
    EXPECT_EQ(stacksAfter(42), 2);
    ground.buffs.RemoveBuff(0);
    EXPECT_EQ(stacksAfter(50), 0);
}

TEST(SoldierBuffs, AnUpgradedSoldierStillGainsByHoldingStill) {
    DrillGround ground(DrillTables({{"hold_still", "all,2,1,3"}, {"atk_value", "all,1"}}));
    ground.AddBuffs(1);
    ground.Enlist(1, "guard_lv1");
    ground.Run(2);
    ground.army.ConvertSoldierToConfig(1, ground.Row("guard_lv2"), true);
    ground.Run(100);
    EXPECT_EQ(ground.BuffsOf(ground.army.GetSoldierEntityById(1)).AttackAddValue(), 3);
}

TEST(SoldierBuffs, AStackWithoutARowIsNone) {
    DrillGround ground(DrillTables({{"hold_still", "all,0,999,3"}}));
    ground.AddBuffs(1);
    const Entity guard = ground.Enlist(1, "guard_lv1");
    ground.Run(5);
    EXPECT_TRUE(ground.Of<GameBuffComponent>(guard).Elements.empty());
}

}  // namespace soldier_buffs_test
