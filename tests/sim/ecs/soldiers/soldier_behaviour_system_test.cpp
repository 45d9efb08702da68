#include <gtest/gtest.h>

#include "sim/commands/commands.h"
#include "sim/ecs/movement/people_rush_system.h"
#include "sim/ecs/soldiers/drill_ground.h"

namespace soldier_behaviour_system_test {

void Deliver(DrillGround& ground, const SetSoldierTarget& command) {
    ground.Need<Commands>().Apply({{SetSoldierTarget::Id, CommandMessage::ToBytes(command)}});
}

TEST(SoldierBehaviourSystem, SpawnsASoldierOnceAndLeavesOutWhatHasNoRow) {
    DrillGround ground;
    EXPECT_TRUE(ground.army.SpawnSoldier({.soldierId = 1, .key = "guard_lv1", .health = 9, .forceMoveToTarget = true}));
    EXPECT_FALSE(ground.army.SpawnSoldier({.soldierId = 1, .key = "archer_lv1", .health = 9}));
    EXPECT_FALSE(ground.army.SpawnSoldier({.soldierId = 2, .key = "gone_lv1", .health = 9}));
    EXPECT_FALSE(ground.army.SpawnSoldier({.soldierId = 3, .playerId = 5, .key = "guard_lv1", .health = 9}));
    ASSERT_EQ(ground.All<SoldierComponentData>().size(), 1);

    EXPECT_EQ(ground.army.GetSoldierPositionById(1), Standing(ground.Tile({0, 0})));
    EXPECT_EQ(ground.army.GetSoldierTargetById(1), SoldierBehaviourSystem::NoTarget);
    EXPECT_FALSE(ground.Of<SoldierBehaviourComponentData>(ground.army.GetSoldierEntityById(1)).ForceMove);
    EXPECT_EQ(ground.army.GetSoldierMaxHealthById(1), 60);
    EXPECT_EQ(ground.army.GetSoldierPositionById(2), SoldierBehaviourSystem::NoPosition);
    EXPECT_EQ(ground.army.GetSoldierMaxHealthById(2), 0);
}

TEST(SoldierBehaviourSystem, TakesOnlyOrdersOfTheOwnerAndOnTheMap) {
    DrillGround ground({}, SharedBattleField());
    ground.Enlist(1, "guard_lv1", ground.Post, 7);
    ground.Enlist(2, "guard_lv1", ground.Post, 8);
    const auto& orders = ground.Hear<ON_SOLDIER_TARGET_SET>();

    Deliver(ground, {.soldierId = 1, .targetIndex = {10, 10}, .playerId = 8});
    Deliver(ground, {.soldierId = 2, .targetIndex = {BattleField::Width, 10}, .playerId = 8});
    Deliver(ground, {.soldierId = 2, .targetIndex = {10, -5}, .playerId = 8});
    Deliver(ground, {.soldierId = 3, .targetIndex = {10, 10}, .playerId = 8});
    EXPECT_TRUE(orders.empty());
    EXPECT_EQ(ground.army.GetSoldierTargetById(1), SoldierBehaviourSystem::NoTarget);

    Deliver(ground, {.soldierId = 2, .targetIndex = {10, 10}, .playerId = 8});
    EXPECT_EQ(ground.army.GetSoldierTargetById(2), SoldierCell(10, 10));
    Deliver(ground, {.soldierId = 2, .targetIndex = {11, 10}});  // Other clients name no sender.
    EXPECT_EQ(ground.army.GetSoldierTargetById(2), SoldierCell(11, 10));
}

TEST(SoldierBehaviourSystem, AttacksOnlyStandingAndCloserThanItsRange) {
    struct Case {
        Fix distance;
        bool buffed, walking, dead, attacks;
    };
    for (const Case& one :
         {Case{Fix(5.99), false, false, false, true}, Case{6, false, false, false, false},
          Case{8, true, false, false, true}, Case{1, false, true, false, false}, Case{1, false, false, true, false}}) {
        DrillGround ground(DrillTables({{"atk_distance", "bow,0.5"}}));
        ground.AddBuffs(one.buffed);
        const Entity archer = ground.Enlist(1, "archer_lv1");
        ground.Soldier(archer).ClosestPoint = ground.Post + Vector2d(one.distance, 0);
        ground.Soldier(archer).DeadTime = int(one.dead);
        ground.Of<WalkComponentData>(archer).Walking = one.walking;
        ground.Pass<SoldierBehaviourSystem>(1);
        EXPECT_EQ(ground.Of<SoldierBehaviourComponentData>(archer).State == SoldierState::ATTACKING, one.attacks)
            << one.distance.ToString();
    }
}

TEST(SoldierBehaviourSystem, WalksToItsCellAndReportsWhereItIs) {
    DrillGround ground;
    const Entity guard = ground.Enlist(1, "guard_lv1");
    const auto& reports = ground.Hear<ON_SOLDIER_POSITIONS>();
    ground.army.SetSoldierTargetById({24, 20}, 1);
    ground.Run(5);
    EXPECT_TRUE(ground.Of<SoldierBehaviourComponentData>(guard).ForceMove);
    ground.Run(30);
    EXPECT_FALSE(ground.Of<SoldierBehaviourComponentData>(guard).ForceMove);
    ASSERT_EQ(reports.back().size(), 1);
    EXPECT_EQ(SoldierCell::At(reports.back()[0].position), SoldierCell(24, 20));
}

TEST(SoldierBehaviourSystem, LeavesANewBuildingEachToACellOfItsOwnByTheirIds) {
    DrillGround ground;
    const TileIndex farm = ground.Tile({8, 0});
    const SoldierCell inside = {farm.x, farm.y}, atTheRim = {farm.x + 1, farm.y - 1};
    for (const int id : {2, 1}) ground.Enlist(id, "guard_lv1", inside.Middle());
    ground.Enlist(3, "guard_lv1", atTheRim.Middle());

    ground.Put(BattleTables::Farm, {8, 0});
    ground.Run(3);
    EXPECT_EQ(ground.army.GetSoldierTargetById(1), SoldierCell(farm.x, farm.y + 1));
    EXPECT_EQ(ground.army.GetSoldierTargetById(2), SoldierCell(farm.x + 1, farm.y));
    EXPECT_EQ(ground.army.GetSoldierTargetById(3), SoldierBehaviourSystem::NoTarget);

    const auto& orders = ground.Hear<ON_SOLDIER_TARGET_SET>();
    ground.Enlist(4, "guard_lv1", inside.Middle());
    ground.Run(3);
    EXPECT_TRUE(orders.empty()) << "the marks are used up";
}

TEST(SoldierBehaviourSystem, AnUpgradeHealsKeepsBuffsAndSilencesTheOldEntity) {
    DrillGround ground(DrillTables({{"atk_rate", "guard,0.5"}}));
    ground.AddBuffs(1);
    const Entity old = ground.Enlist(1, "guard_lv1");
    const auto& healths = ground.Hear<ON_SOLDIER_HEALTH_CHANGED>();
    ground.Soldier(old).Health = 10;
    ground.Of<SoldierAttackComponentData>(old).TotalAttackCount = 5;
    ground.Run(1);

    ground.army.ConvertSoldierToConfig(1, ground.Row("guard_lv2"), true);
    ground.Run(3);
    const Entity upgraded = ground.army.GetSoldierEntityById(1);
    EXPECT_FALSE(ground.world.Exists(old));
    EXPECT_EQ(ground.PlaceOf(upgraded), ground.Post);
    EXPECT_EQ(ground.BuffsOf(upgraded).AttackAddRate(), Fix::Half);
    EXPECT_EQ(ground.Of<SoldierAttackComponentData>(upgraded).TotalAttackCount, 0);
    ASSERT_EQ(healths.size(), 1);
    EXPECT_EQ(healths[0].health, 90);
}

// A rush can cross blocked ground, from which a soldier could never walk back.
TEST(SoldierBehaviourSystem, NeitherASaveNorAnUpgradeLeavesARushingSoldierOffHisPost) {
    DrillGround ground;
    const Entity guard = ground.Enlist(1, "guard_lv1");
    const auto& reports = ground.Hear<ON_SOLDIER_POSITIONS>();
    PeopleRushSystem::StartRushHelper(ground.Of<RushComponentData>(guard), Standing(ground.Post + Vector2d(3, 0)),
                                      Fix::PointOne, 1, 2);
    ground.Run(5);
    ASSERT_GT(Vector2d::Distance(ground.PlaceOf(guard), ground.Post), 2);
    EXPECT_EQ(reports.back()[0].position, ground.Post);

    ground.army.ConvertSoldierToConfig(1, ground.Row("guard_lv2"), true);
    ground.Run(1);
    EXPECT_EQ(ground.PlaceOf(ground.army.GetSoldierEntityById(1)), ground.Post);
}

TEST(SoldierBehaviourSystem, TheCorpseOfARebornSoldierReportsNothingAndGoes) {
    DrillGround ground(DrillTables({{"recover_hp_value", "all,1"}}));
    ground.AddBuffs(1);
    const Entity corpse = ground.Enlist(1, "guard_lv1");
    const auto& healths = ground.Hear<ON_SOLDIER_HEALTH_CHANGED>();
    const auto& positions = ground.Hear<ON_SOLDIER_POSITIONS>();
    const Owner healer;
    ground.Need<EventBus>().Listen<ON_SOLDIER_DEAD>(healer, [&](const SoldierDeadArg& dead) {
        ground.Enlist(dead.soldierId, "guard_lv1", {25, 25});
    });

    ground.Soldier(corpse).Health = -20;
    ground.Run(11);
    EXPECT_FALSE(ground.Of<WalkComponentData>(corpse).Dead);
    ASSERT_EQ(positions.back().size(), 1);
    EXPECT_EQ(positions.back()[0].position, Vector2d(25, 25));
    ground.Run(2);
    EXPECT_FALSE(ground.world.Exists(corpse));
    EXPECT_TRUE(healths.empty());
}

TEST(SoldierBehaviourSystem, NothingHealsADismissedSoldier) {
    DrillGround ground(DrillTables({{"recover_hp_value", "all,50"}}));
    ground.AddBuffs(1);
    ground.Run(20);
    ground.Enlist(1, "guard_lv1");
    const auto& deaths = ground.Hear<ON_SOLDIER_DEAD>();
    ground.army.SetSoldierDeadById(1);
    ground.Run(5);
    EXPECT_EQ(deaths.size(), 1);
    EXPECT_EQ(ground.army.GetSoldierEntityById(1), Entity());
}

}  // namespace soldier_behaviour_system_test
