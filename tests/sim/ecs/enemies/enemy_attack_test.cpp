#include <gmock/gmock.h>

#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"
#include "sim/ecs/enemies/enemy_attack_soldier_detect_system.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/enemies/grab_soldier_position_map_system.h"
#include "sim/ecs/soldiers/drill_ground.h"

namespace enemy_attack_test {

using Tables = BattleTables;
using testing::ElementsAre;

TEST(AttackTargets, TheClosestInReachOfTwoSquaresIsFound) {
    struct Case {
        const char* what;
        std::vector<Vector2d> targets;
        Vector2d enemy;
        int expected;
    };
    const Case cases[] = {
        {"exactly in reach", {{25, 22}}, {22, 22}, 0},
        {"just beyond", {{Fix(25) + Fix::FromRaw(1), 22}}, {22, 22}, -1},
        {"the closer one", {{24, 22}, {22, 23}}, {22, 22}, 1},
        {"the first of two alike", {{24, 22}, {22, 24}}, {22, 22}, 0},
        {"the plain square first", {{19, 22}, {23, 22}}, {21, 22}, 1},
        {"across a border of one grid", {{11, 2}}, {9, 2}, 0},
        {"across borders of both", {{11, 6}}, {9, 4}, -1},
        {"on the very borders", {{50, 55}}, {Fix(51.5), Fix(55.5)}, 0},
        {"far off the map", {{-500, 900}}, {-501, 900}, 0},
    };
    for (const Case& one : cases) {
        AttackTargets targets(60);
        for (int id = 0; const Vector2d place : one.targets) targets.Add({id++, place, 1});
        const AttackTarget* found = targets.Closest(one.enemy, 2);
        EXPECT_EQ(found ? found->ID : -1, one.expected) << one.what;
    }
}

TEST(AttackTargets, NineSquaresLieAroundAPoint) {
    AttackTargets targets(60);
    for (int id = 0; const Vector2d place : {Vector2d(39, 10), Vector2d(10, 39), Vector2d(40, 25), Vector2d(25, 25)})
        targets.Add({id++, place, 1});
    targets.Remove({3, {25, 25}, 1});
    std::vector<AttackTarget> found = {{}};
    targets.Around({25, 25}, found);
    EXPECT_THAT(found, ElementsAre(testing::Field(&AttackTarget::ID, 1), testing::Field(&AttackTarget::ID, 0)));
}

DrillTables StandingEnemies(Fix attackDuration = 1) {
    DrillTables tables;
    tables.Change<EnemyConfig>([&](EnemyConfig& enemy) {
        enemy.moving_speed = 0;
        enemy.atk_distance = 1;
        enemy.atk_duration = attackDuration;
    });
    tables.Change<Parameters>([](Parameters& parameters) {
        parameters.BUILDING_REPAIR_SPEED = Fix(0.05);
        parameters.BUILDING_REPAIR_NEARBY_ENEMY_RADIUS = 4;
    });
    return tables;
}

struct Raid : DrillGround {
    explicit Raid(DrillTables tables = StandingEnemies()) : DrillGround(std::move(tables)) {}

    void Attack(Fix now) {
        Need<EnemyAttackSystem>().AfterAllUpdate();
        Pass<GrabSoldierPositionMapSystem>(now);
        Pass<EnemyAttackSoldierDetectSystem>(now);
        Pass<EnemyAttackBuildingDetectSystem>(now);
        Pass<EnemyAttackSystem>(now);
    }
    int IdOf(TileIndex offset) const { return MapAlgorithms::GetTileIdByIndex(Tile(offset)); }
    const BuildingInfoElement* Target(TileIndex offset) {
        return Need<EnemyAttackBuildingDetectSystem>().BuildingInfoById(IdOf(offset));
    }
    size_t AttacksOnHall() { return Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Find(IdOf({0, 0})).size(); }
    size_t AttacksOnSoldier(int id) { return Need<EnemyAttackSystem>().EnemySoldierAttackMap.Find(id).size(); }

    const Vector2d beforeHall = Vector2d(Tile({2, 0})) + Vector2d(0, Fix::Half);
};

TEST(EnemyAttack, ComesAfterWholeTicks) {
    for (const auto& [duration, ticks] : {std::pair(Fix(1.25), 13), std::pair(Fix::One, 11)}) {
        Raid raid(StandingEnemies(duration));
        const Entity enemy = raid.Spawn(Tables::Brute, raid.beforeHall);
        raid.Run(3 * ticks);
        EXPECT_EQ(raid.At({0, 0}).health, 80) << "the third lands in the next tick";
        EXPECT_TRUE(raid.Of<FixedPosition>(enemy).Lock);
        EXPECT_EQ(raid.HealthOf(enemy), 194);
        raid.Run(2);
        EXPECT_EQ(raid.At({0, 0}).health, 70);
    }
}

TEST(EnemyAttack, GoesForALivingSoldierBeforeABuilding) {
    Raid raid;
    const Entity enemy = raid.Spawn(Tables::Walker, raid.beforeHall);
    const Entity soldier = raid.Enlist(5, "guard_lv1", raid.beforeHall + Vector2d(2, 0));
    raid.Attack(1);
    EXPECT_EQ(raid.AttacksOnSoldier(5), 1u);
    EXPECT_EQ(raid.AttacksOnHall(), 0u);
    EXPECT_EQ(raid.Of<FixedPosition>(enemy).LookAtDir, Vector2d(2, 0));
    EXPECT_EQ(raid.Of<UnitAnimation>(enemy).clip, UnitClip::ATTACK);

    raid.Soldier(soldier).DeadTime = 1;
    raid.Attack(2);
    EXPECT_EQ(raid.AttacksOnSoldier(5), 0u);
    EXPECT_EQ(raid.AttacksOnHall(), 1u);
}

TEST(EnemyAttack, TheDeadAndTheFlyingAreHeldAndTheIdleGoFree) {
    Raid raid;
    const Entity dead = raid.Spawn(Tables::Walker, raid.beforeHall),
                 flying = raid.Spawn(Tables::Walker, raid.beforeHall);
    const Entity idle = raid.Spawn(Tables::Walker, {10, 10});
    raid.HealthOf(dead) = 0;
    raid.Of<EnemyHitFlyComponent>(flying).IsFlying = true;
    raid.Of<FixedPosition>(idle).Lock = true;
    raid.Attack(1);
    EXPECT_EQ(raid.AttacksOnHall(), 0u);
    EXPECT_TRUE(raid.Of<FixedPosition>(dead).Lock);
    EXPECT_TRUE(raid.Of<FixedPosition>(flying).Lock);
    EXPECT_FALSE(raid.Of<FixedPosition>(idle).Lock);
}

TEST(EnemyAttack, DealsAndCostsAtLeastOne) {
    for (const auto& [healthRate, cost] : {std::pair(1.7, 3), std::pair(1.8, 4), std::pair(0.2, 1)}) {
        Raid raid;
        const Entity enemy = raid.Spawn(Tables::Brute, raid.beforeHall);
        raid.Of<EnemyBuffComponentData>(enemy) = {.AttackRate = Fix(0.04), .HealthRate = Fix(healthRate)};
        raid.Of<EnemyAttackComponent>(enemy).Thorns = 50;
        raid.Attack(1);
        EXPECT_EQ(raid.Of<EnemyAttackComponent>(enemy).Thorns, cost);
        EXPECT_THAT(raid.Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Find(raid.IdOf({0, 0})),
                    ElementsAre(testing::Field(&EnemyAttackElement::Damage, 1)));
    }
}

TEST(EnemyAttack, FellsTheTownAndEndsTheMatch) {
    Raid raid;
    const auto& ends = raid.Hear<ON_GAME_OVER>();
    const Entity enemy = raid.Spawn(Tables::Brute, raid.beforeHall);
    raid.Run(115);
    EXPECT_THAT(ends, ElementsAre(testing::Field(&GameOverArg::win, false)));
    EXPECT_FALSE(raid.Of<FixedPosition>(enemy).Lock) << "a ruin holds nobody up";
}

TEST(BuildingTargets, FollowTheLifeOfABuilding) {
    Raid raid;
    BuildingLife& life = raid.Need<BuildingLife>();
    BuildingDao& farm = raid.Put(Tables::Farm, {-6, 0});
    ASSERT_TRUE(raid.Target({-6, 0}) && raid.Target({0, 0}));
    EXPECT_EQ(raid.Target({-6, 0})->Pos, Vector2d(farm.index));
    EXPECT_EQ(raid.Target({-6, 0})->Radius, Fix(1.5));
    EXPECT_EQ(raid.Target({0, 0})->Pos, Vector2d(raid.Tile({0, 0})) + Vector2d(Fix::Half, Fix::Half));
    EXPECT_EQ(raid.Target({0, 0})->Radius, Fix::One);

    life.Ruin(farm);
    raid.Need<BuildingController>().RepairBuilding(farm);
    EXPECT_FALSE(raid.Target({-6, 0}));
    raid.Run(5);
    ASSERT_EQ(farm.building_state, BuildingStateType::REBUILDING);
    EXPECT_TRUE(raid.Target({-6, 0}));
    life.Ruin(farm);
    EXPECT_FALSE(raid.Target({-6, 0}));
    life.Recover(farm);
    EXPECT_TRUE(raid.Target({-6, 0}));
    life.Remove(farm);
    EXPECT_FALSE(raid.Target({-6, 0}));
}

TEST(BuildingTargets, WhatCannotBeAttackedCanAsASite) {
    DrillTables tables = StandingEnemies();
    tables.buildings[Tables::Well].property_config.attackable = false;
    Raid raid(tables);
    raid.Build(Tables::Well, {4, 0});
    EXPECT_TRUE(raid.Target({4, 0}));
    raid.Run(40);
    ASSERT_TRUE(raid.At({4, 0}).working);
    EXPECT_FALSE(raid.Target({4, 0}));
}

TEST(BuildingTargets, RepairsWaitForTheEnemyAlsoAfterALoad) {
    Raid raid;
    raid.Need<BuildingLife>().Ruin(raid.Put(Tables::Farm, {-12, 0}));
    const Entity enemy = raid.Spawn(Tables::Brute, raid.beforeHall);
    raid.Run(12);
    raid.Of<FixedPosition>(enemy).Position.x += 2;
    raid.Run(10);
    EXPECT_EQ(raid.At({0, 0}).health, 90);

    TestBattle resumed(StandingEnemies(), BattleField(), raid.Save());
    const auto& targets = resumed.Need<EnemyAttackBuildingDetectSystem>();
    EXPECT_TRUE(targets.BuildingInfoById(raid.IdOf({0, 0})));
    EXPECT_FALSE(targets.BuildingInfoById(raid.IdOf({-12, 0})));
    resumed.Spawn(Tables::Dummy, raid.PlaceOf(enemy));
    resumed.Run(10);
    EXPECT_LE(resumed.At({0, 0}).health, 91) << "one step passes before the first look around";

    raid.HealthOf(enemy) = 0;
    raid.Run(11);
    EXPECT_EQ(raid.At({0, 0}).health, 100);
}

}  // namespace enemy_attack_test
