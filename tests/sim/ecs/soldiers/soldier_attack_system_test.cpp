#include "sim/ecs/soldiers/soldier_attack_system.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "sim/core/resource_events.h"
#include "sim/ecs/soldiers/drill_ground.h"

namespace soldier_attack_system_test {

void ExpectNear(Vector3d actual, Vector3d expected, double tolerance = 0.01) {
    EXPECT_LT(double(Vector3d::Distance(actual, expected)), tolerance) << actual.ToString();
}

// One soldier who attacks a point near him, with the first `buffCount` buffs of his tables.
struct Range : DrillGround {
    Range(DrillTables tables, std::string_view key, int buffCount = 0) : DrillGround(std::move(tables)) {
        AddBuffs(buffCount);
        shooter = Enlist(1, key);
        AimAt({0, 4});
    }
    void AimAt(Vector2d offset) {
        Soldier(shooter).ClosestPoint = Post + offset;
        Of<SoldierBehaviourComponentData>(shooter).State = SoldierState::ATTACKING;
    }
    void Shoot(int count) {
        auto& system = Need<SoldierAttackSystem>();
        for (const int end = tick + count; tick < end; ++tick) {
            Pass<SoldierAttackSystem>(10 + Fix(0.125) * tick);
            for (const WeaponSpawnCommand& shot : system.Shots().Pending()) {
                shots.push_back(shot);
                ticks.push_back(tick);
            }
            system.AfterAllUpdate();
        }
    }
    std::vector<bool> Halved() const {
        std::vector<bool> halved;
        for (const WeaponSpawnCommand& shot : shots) halved.push_back(shot.Info.Buffs->AttackAddRate() < 0);
        return halved;
    }

    Entity shooter;
    int tick = 0;
    std::vector<WeaponSpawnCommand> shots;
    std::vector<int> ticks;  // When each shot was fired.
};

DrillTables Volleys(ShootType type, int count, Fix parameter) {
    DrillTables tables({{"add_weapon_count", "all,1"}});
    tables.Change<SoldierConfig>([&](SoldierConfig& row) {
        row.shoot_type = type;
        row.weapon_count = count;
        row.shoot_param = parameter;
    });
    return tables;
}

TEST(SoldierAttackSystem, ReleasesOnceInACycleWhichBuffsShorten) {
    Range plain({}, "archer_lv1");
    plain.Shoot(20);
    EXPECT_EQ(plain.ticks, (std::vector{2, 10, 18}));
    ExpectNear(plain.shots[0].Info.StartPosition, Standing(plain.Post) + Vector3d(0, Fix::Half, 0));
    EXPECT_EQ(plain.shots[0].Info.TargetPosition, Standing(plain.Post + Vector2d(0, 4)));

    Range hurt(DrillTables({{"atk_speed", "all,0.55"}, {"low_hp_high_atk_speed", "all,1"}}), "archer_lv1", 2);
    hurt.Soldier(hurt.shooter).Health = 15;
    hurt.Shoot(10);
    EXPECT_EQ(hurt.ticks, (std::vector{1, 5, 9}));
}

TEST(SoldierAttackSystem, ItsRowTurnsTheEffectOfAShot) {
    DrillTables tables;
    tables.Change<SoldierConfig>([](SoldierConfig& row) {
        row.attack_effect = "smoke";
        row.attack_pivot_euler_x = 30;
        row.attack_pivot_euler_y = 90;
    });
    Range range(tables, "archer_lv1");
    range.Shoot(3);
    EventBus screen;
    Owner viewer;
    std::vector<Vector3d> directions;
    screen.Listen<PLAY_EFFECT>(viewer, [&](const PlayEffectArg& effect) { directions.push_back(effect.direction); });
    range.Need<Cues>().Publish();
    range.Need<Cues>().RaiseOn(screen);
    ASSERT_EQ(directions.size(), 1u);
    ExpectNear(directions[0], {Fix(std::sqrt(0.75)), Fix(-0.5), 0});  // The soldier faces north, so his right is east.
}

TEST(SoldierAttackSystem, HoldsItsPoseOnlyWhileItHasAnEnemy) {
    Range range({}, "archer_lv1");
    range.Shoot(1);
    EXPECT_TRUE(range.Of<FixedPosition>(range.shooter).Lock);
    EXPECT_EQ(range.Of<UnitAnimation>(range.shooter).clip, UnitClip::ATTACK);
    range.Soldier(range.shooter).ClosestPoint = NoPoint;
    range.Shoot(20);
    EXPECT_FALSE(range.Of<FixedPosition>(range.shooter).Lock);
    EXPECT_TRUE(range.shots.empty());
}

TEST(SoldierAttackSystem, OwedShotsFollowOneByOneAndThoseOfBuffsAreHalved) {
    Range range(Volleys(ShootType::Continuous, 2, Fix(0.25)), "archer_lv1", 1);
    range.Shoot(3);
    range.AimAt({3, 0});
    range.Shoot(5);
    EXPECT_EQ(range.ticks, (std::vector{2, 4, 6}));
    EXPECT_EQ(range.Halved(), (std::vector{false, false, true}));
    EXPECT_EQ(range.shots[1].Info.TargetPosition, Standing(range.Post + Vector2d(3, 0)));
}

TEST(SoldierAttackSystem, VolleysSpreadToBothSidesInTurn) {
    Range fan(Volleys(ShootType::InstantFanShaped, 4, 15), "archer_lv1", 1);
    Range row(Volleys(ShootType::InstantAlongside, 4, Fix::Half), "archer_lv1", 1);
    fan.Shoot(8);
    row.Shoot(8);
    ASSERT_EQ(fan.Halved(), (std::vector{false, false, false, false, true}));
    ASSERT_EQ(row.Halved(), fan.Halved());
    size_t shot = 0;
    for (const int place : {0, -1, 1, -2, 2}) {
        const double angle = place * 15 * std::numbers::pi / 180;
        ExpectNear(fan.shots[shot].Info.TargetPosition,
                   Standing(fan.Post + Vector2d(Fix(4 * std::sin(angle)), Fix(4 * std::cos(angle)))));
        ExpectNear(row.shots[shot++].Info.TargetPosition, Standing(row.Post + Vector2d(Fix(-0.5 * place), 4)));
    }
}

TEST(SoldierAttackSystem, ABlowKeepsItsAimAndRushesToATileBeforeIt) {
    for (const auto& [enemy, rushed, speed] : {std::tuple{1.05, 0.1, 10}, {3, 2, 20}}) {
        Range range({}, "guard_lv1");
        range.AimAt({Fix(enemy), 0});
        range.Shoot(1);
        range.AimAt({0, 1});
        range.Shoot(2);
        ASSERT_EQ(range.shots.size(), 1);
        const AddWeaponInfo& blow = range.shots[0].Info;
        const auto& rush = range.Of<RushComponentData>(range.shooter);
        EXPECT_TRUE(rush.StartRush);
        ExpectNear(rush.RushingTarget, Standing(range.Post + Vector2d(Fix(rushed), 0)), 0.36);
        ExpectNear(blow.TargetPosition, rush.RushingTarget + Vector3d::Right);
        EXPECT_NEAR(double(blow.RealSpeed), speed, 0.01);
        EXPECT_NEAR(double(rush.StayingTime), 1 - 0.225 - 0.1, 0.001);
    }
}

TEST(SoldierAttackSystem, BuffsCountTheShots) {
    Range range(DrillTables({{"new_weapon_every_n_atk", "all,2,3"},
                             {"crit_every_n_atk", "all,3"},
                             {"crit_every_n_atk", "all,0"},
                             {"hp_cost_every_atk", "all,12"}}),
                "archer_lv1", 4);
    range.Shoot(27);
    std::vector<std::tuple<int, bool, int>> shots;
    for (const auto& [id, info] : range.shots)
        shots.emplace_back(id, info.WeaponSource.AlwaysCrit, info.WeaponSource.CurrentHealth);
    constexpr int Arrow = BattleTables::Arrow, Stone = BattleTables::Stone;
    EXPECT_EQ(shots,
              (decltype(shots){
                  {Arrow, false, 30}, {Arrow, false, 18}, {Stone, false, 6}, {Arrow, true, 6}, {Arrow, false, 1}}));
    EXPECT_EQ(range.Soldier(range.shooter).Health, 1);
}

TEST(SoldierAttackSystem, WhatAllFindInATickIsPaidAtOnce) {
    Range range(DrillTables({{"exp_rate_every_atk", "all,1"}, {"ink_rate_every_atk", "bow,1"}}), "archer_lv1", 2);
    range.shooter = range.Enlist(2, "archer_lv1");
    range.AimAt({0, 4});
    range.shooter = range.Enlist(3, "guard_lv1");
    range.AimAt({0, 1});
    const auto& exp = range.Hear<ADD_EXP>();
    const auto& resources = range.Hear<MODIFY_RESOURCE>();
    range.Shoot(8);
    ASSERT_EQ(exp.size(), 1);
    EXPECT_EQ(exp[0].exp, 3);
    EXPECT_EQ(resources, (std::vector<std::vector<ResourceKeyPair>>{{{"ink", 2}}}));
}

TEST(SoldierAttackSystem, AnArmyShootsAlikeWithAnyNumberOfWorkers) {
    const auto hashOfVolleys = [](int workers) {
        DrillGround ground(Volleys(ShootType::InstantFanShaped, 2, 15), BattleField(), workers);
        ground.AddBuffs(1);
        for (int id = 0; id < 600; ++id) {
            const Entity soldier = ground.Enlist(id, id % 3 ? "archer_lv1" : "guard_lv1", {10 + id % 30, 5 + id / 30});
            ground.Soldier(soldier).ClosestPoint = ground.Post;
            ground.Of<SoldierBehaviourComponentData>(soldier).State = SoldierState::ATTACKING;
        }
        ground.Pass<SoldierAttackSystem>(10);
        ground.Pass<SoldierAttackSystem>(Fix(10.5));
        EXPECT_EQ(ground.Need<SoldierAttackSystem>().Shots().Pending().Count(), 1800);
        return ground.Hash().SharedValue();
    };
    EXPECT_EQ(hashOfVolleys(1), hashOfVolleys(8));
}

TEST(SoldierAttackSystem, TheMuzzleTurnsWithTheShooter) {
    for (const auto& [facing, expected] : {std::pair{Vector3d::Forward, Vector3d(1, 2, 3)},
                                           {Vector3d::Right, {3, 2, -1}},
                                           {Vector3d::Back, {-1, 2, -3}},
                                           {Vector3d::Left, {-3, 2, 1}}})
        ExpectNear(SoldierAttackSystem::CalculateAtkStartPosByAtkOffset({1, 2, 3}, facing, {}), expected, 0.05);
}

}  // namespace soldier_attack_system_test
