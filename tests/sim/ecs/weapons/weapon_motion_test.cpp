/*
 * Checks how weapons move from launch to removal, on a ShootingRange filled with hand-made weapon
 * rows. A test launches a row by its index, runs ticks of 0.1 seconds, then reads the weapon's
 * place and the hits on enemies. Those hits belong to the last tick alone, so an earlier hit must
 * be read before running on. Buffs are given as texts, and a launch names the indices of those it
 * carries.
 */
#include <cmath>

#include "sim/core/cues.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/weapons/shooting_range.h"
#include "sim/ecs/weapons/weapon_flight.h"
#include "sim/ecs/weapons/weapon_spawn_system.h"
#include "support/allocation_counter.h"

namespace weapon_motion_test {

using enum MotionType;

WeaponConfig Arrow(MotionType motion = LINE) {
    return {.prefab = "arrow", .atk_0 = 10, .atk_radius_0 = 1, .motion_type = motion, .motion_speed = 10};
}

// A PATH weapon flies its weapon_distance instead of stopping at its target, and hurts along the
// way. With a reach of 0, it stays where it starts.
WeaponConfig Ray(Fix reach) {
    WeaponConfig ray = Arrow();
    ray.damage_type = DamageType::PATH;
    ray.weapon_distance = reach;
    return ray;
}

// Runs a tick, and returns the effects and sounds that it started.
std::vector<std::string> ShownInTick(ShootingRange& range) {
    std::vector<std::string> shown;
    EventBus screen;
    const Owner viewer;
    screen.Listen<PLAY_EFFECT>(viewer, [&](const PlayEffectArg& effect) {
        shown.push_back(fmt::format("{} {} {}", effect.key, float(effect.scale), effect.shake));
    });
    screen.Listen<PLAY_SOUND>(viewer, [&](const PlaySoundArg& sound) { shown.emplace_back(sound.key); });
    range.Run(1);
    range.Need<Cues>().RaiseOn(screen);
    return shown;
}

TEST(WeaponMotion, ALineAndAnArcFlyToTheirEndAndHurtOnlyThere) {
    for (const MotionType motion : {LINE, PARABOLA, BYRNNDI_WORLD}) {
        WeaponConfig row = Arrow(motion);
        row.parabola_height = 6;
        ShootingRange range({row});
        const Entity weapon = range.Launch(0, {range.Point(-6, 4), range.Point(6, 4)});
        range.Run(1);
        // The real speed differs from the 10 in the row, so the places below are derived from
        // RealSpeed.
        const double speed = double(range.Data(weapon).RealSpeed);
        EXPECT_NEAR(speed, 10, 3);
        EXPECT_NE(speed, 10);
        // The path is 12 tiles long. At a speed of 9, a tick covers 0.9 tiles: the loop checks
        // ticks 1 to 13 (11.7 tiles), and its last Run makes tick 14, in which the weapon arrives.
        for (int tick = 1; tick * 0.1 * speed < 12; ++tick) {
            // Here t is the covered share of the path. An arc gains only half of parabola_height:
            // halfway, it is at 1 + 2 * 0.5 * 0.5 * 6 = 4, which is 3 above its launch height of
            // 1.
            const double t = tick * 0.1 * speed / 12, height = motion == LINE ? 1 : 1 + 2 * t * (1 - t) * 6;
            EXPECT_THAT(range.PositionOf(weapon), LiesAt(range.Point(Fix(-6 + 12 * t), 4, Fix(height))));
            const Fix scale = WeaponFlight::Scale(range.Data(weapon), range.Need<GameTimer>().CurrentTime());
            EXPECT_EQ(double(scale), motion != BYRNNDI_WORLD || t < 0.15 ? 1 : t < 0.3 ? 1.5 : 2);
            EXPECT_TRUE(range.HitsOnEnemies().empty());
            range.Run(1);
        }
        ASSERT_EQ(range.HitsOnEnemies().size(), 1u);
        EXPECT_EQ(range.HitsOnEnemies()[0].Position, range.Point(6, 4));
        EXPECT_FALSE(range.world.Exists(weapon));
        range.Run(1);
        EXPECT_TRUE(range.HitsOnEnemies().empty());
    }
}

// Four weapons have no flight: one type arrives at once, one has no speed, one starts at its end,
// and one has nothing to circle. Each must still hit once at its target and go, instead of hanging
// in the world.
TEST(WeaponMotion, SomeArriveInTheirFirstStep) {
    WeaponConfig still = Arrow();
    still.motion_speed = 0;
    ShootingRange range({Arrow(ARRIVE_IMME), still, Arrow(), Arrow(CIRCLE)});
    // Weapon 3 should circle around its firer, but has none.
    for (const int id : {0, 1, 3}) range.Launch(id, {range.Point(0, 0), range.Point(9, 0)});
    range.Launch(2, {range.Point(9, 0), range.Point(9, 0)});
    // The rows end at index 3, so neither call may add a weapon. A fifth hit below would betray
    // one.
    range.Need<WeaponMotionSystem>().AddWeaponById(4, {});
    range.Need<WeaponMotionSystem>().AddWeaponByKey("unknown", {});
    range.Run(1);
    EXPECT_THAT(range.HitsOnEnemies(), testing::SizeIs(4));
    EXPECT_THAT(range.HitsOnEnemies(),
                testing::Each(testing::Field(&WeaponAttackElement::Position, range.Point(9, 0))));
    EXPECT_TRUE(range.Weapons().empty());
}

TEST(WeaponMotion, TheLaunchLaysOutTheFlight) {
    WeaponConfig hail = Arrow(UP_DOWN);
    hail.weapon_distance = 6;
    hail.height_offset = 2;
    ShootingRange range({Ray(8), hail}, {{"weapon_distance_rate", "all,0.5"}});
    // The ray flies past its target. Its reach is 8 * 1.5 - 2 = 10, so the rate applies before the
    // DistanceDiff; the other order would give 9.
    const Entity ray =
        range.Launch(0, {range.Point(0, 0), range.Point(3, 0), 0, range.Buffs({0}), Fix::Zero, /*DistanceDiff*/ -2});
    EXPECT_THAT(range.Data(ray).End, LiesAt(range.Point(10, 0)));

    // This type starts right above its target, wherever it is launched from. It ends height_offset
    // above the target, at 1 + 2 = 3, and starts weapon_distance higher, at 3 + 6 = 9.
    const Entity stone = range.Launch(1, {range.Point(0, 0), range.Point(3, 4)});
    EXPECT_EQ(range.PositionOf(stone), range.Point(3, 4, 9));
    EXPECT_EQ(range.Data(stone).End, range.Point(3, 4, 3));
    range.Run(2);
    EXPECT_THAT(range.PositionOf(stone), LiesAt(range.Point(3, 4, 9 - range.Data(stone).RealSpeed * Fix(0.2))));
}

TEST(WeaponMotion, ACircleFollowsItsFirerUntilHeIsGone) {
    WeaponConfig blade = Ray(2);
    blade.motion_type = CIRCLE;
    blade.exist_time = 100;
    // Keeps the weapon in the world after it arrives, so that its data can still be read at the
    // end of the test.
    blade.destroy_delay = 1;
    ShootingRange range({blade}, {{"weapon_distance_rate", "all,0.5"}});
    const Vector3d middle = range.Point(5, 5);
    const Entity firer = range.world.Create(FixedPosition{middle}, LastPositionComponent{middle});
    const Entity weapon = range.Launch(0, {.WeaponSource = {.FromEntity = firer}});
    const Vector3d arm = range.PositionOf(weapon) - middle;
    EXPECT_NEAR(double(OnGround(arm).Magnitude()), 2, 0.001);
    const Entity wider = range.Launch(0, {.Buffs = range.Buffs({0}), .WeaponSource = {.FromEntity = firer}});
    const Vector3d longerArm = range.PositionOf(wider) - middle;
    EXPECT_NEAR(double(OnGround(longerArm).Magnitude()), 3, 0.001);

    range.Run(3);  // In these 0.3 seconds, the weapon flies 3 tiles around a circle with a radius of 2 tiles.
    const Vector3d turned = middle + Vector3d::RotateAround(arm, Vector3d::Up, Fix(1.5));
    EXPECT_THAT(range.PositionOf(weapon), LiesAt(turned));
    // Both weapons fly the same 3 tiles, so the wider one turns less: 3 / 3 = 1 radian instead of
    // 3 / 2 = 1.5.
    EXPECT_THAT(range.PositionOf(wider), LiesAt(middle + Vector3d::RotateAround(longerArm, Vector3d::Up, 1)));

    range.world.Destroy(firer);
    range.Run(1);
    EXPECT_TRUE(range.Data(weapon).Arrived);
    EXPECT_THAT(range.PositionOf(weapon), LiesAt(turned));
}

TEST(WeaponMotion, AFastRayLeavesNoGap) {
    WeaponConfig ray = Ray(20);
    ray.motion_speed = 40;
    ShootingRange range({ray});
    const Entity weapon = range.Launch(0, {range.Point(-10, 4), range.Point(0, 4)});
    range.Run(1);
    ASSERT_EQ(range.HitsOnEnemies().size(), 1u);
    const Vector3d last = range.PositionOf(weapon);
    range.Run(1);
    const Vector3d gap = range.PositionOf(weapon) - last;
    // With an attack radius of 1, hits may lie at most 1 tile apart. A gap of 3.6 tiles takes 4
    // steps and thus 5 hits, 0.9 tiles apart. The first one repeats the place where the last tick
    // ended, which closes the seam between ticks.
    const int steps = Mathd::CeilToInt(gap.x);
    const auto hits = range.HitsOnEnemies();
    ASSERT_EQ(int(hits.size()), steps + 1);
    for (int step = 0; step <= steps; ++step)
        EXPECT_THAT(hits[size_t(step)].Position, LiesAt(last + gap * step / steps));
}

// The ray covers about 20 tiles in a tick. Hits spaced by its radius would number 20 / 0.0001 =
// 200,000, so their count needs a limit that still leaves more than one.
TEST(WeaponMotion, AHairThinRayDoesNotFloodTheTick) {
    WeaponConfig ray = Ray(200);
    ray.motion_speed = 200;
    ray.atk_radius_0 = Fix(0.0001);
    ShootingRange range({ray});
    range.Launch(0, {range.Point(-10, 4), range.Point(0, 4)});
    range.Run(2);
    EXPECT_THAT(range.HitsOnEnemies(), testing::SizeIs(testing::AllOf(testing::Gt(1u), testing::Lt(200u))));
}

TEST(WeaponMotion, APuddleStaysAndHurtsTheSameEnemiesAgain) {
    WeaponConfig puddle = Ray(0);
    puddle.exist_time = Fix(1.05);
    puddle.damage_interval = Fix(0.35);
    ShootingRange range({puddle});
    range.Launch(0, {range.Point(3, 3), range.Point(9, 9)});
    std::vector<int> ticks;
    // The interval of 0.35 seconds ends between two ticks, so the next hit comes 4 ticks later: 1,
    // 5, 9. Tick 13 would be next, but the 1.05 seconds are over in tick 11.
    for (int tick = 1; tick <= 15; ++tick) {
        range.Run(1);
        for (const WeaponAttackElement& hit : range.HitsOnEnemies()) {
            ticks.push_back(tick);
            EXPECT_EQ(hit.Position, range.Point(3, 3));
            EXPECT_EQ(hit.Flags, WeaponAttackFlag::IgnoreUniqueTarget);
        }
    }
    EXPECT_THAT(ticks, testing::ElementsAre(1, 5, 9, 11));  // The puddle's time ends in tick 11, with a last hit.
}

TEST(WeaponMotion, EffectsMarkTheLaunchTheArrivalAndTheEnd) {
    WeaponConfig shell = Arrow(ARRIVE_IMME);
    shell.born_effect = "born";
    shell.end_effect = "end";
    shell.destroy_effect = "gone";
    shell.end_sound = "thud";
    shell.shake_value = 0.5;
    shell.destroy_delay = Fix(0.15);
    ShootingRange range({shell}, {{"atk_radius_rate", "all,0.5"}});
    range.Launch(0, {.TargetPosition = range.Point(3, 3), .Buffs = range.Buffs({0})});
    range.Run(1);
    // These cues stem from the arrival in the tick before, whose hit has already left the list.
    // The end effect has twice the buffed radius, 2 * 1.5 = 3, while the born effect ignores the
    // buff.
    EXPECT_THAT(ShownInTick(range), testing::ElementsAre("born 2 0", "end 3 0.5", "thud"));
    EXPECT_TRUE(range.HitsOnEnemies().empty());
    EXPECT_EQ(range.Weapons().size(), 1u);
    // The delay of 0.15 seconds outlasts one tick after the arrival, but not two.
    range.Run(1);
    EXPECT_TRUE(range.Weapons().empty());
    EXPECT_THAT(ShownInTick(range), testing::ElementsAre("gone 3 0"));
}

TEST(WeaponMotion, OnlyWhatFliesAtEnemiesSinks) {
    WeaponConfig shell = Arrow(ARRIVE_IMME);
    shell.destroy_delay = 5;
    WeaponConfig blow = shell, hostile = shell;
    blow.prefab = "close";
    hostile.target = TargetType::Soldier;
    ShootingRange range({shell, blow, hostile});
    range.Need<MapGrid>().terrain[range.Tile({6, 6})] = TileType::WATER;
    // All three weapons land in the water tile. The first sinks without a hit, while the one with
    // the "close" prefab and the one aimed at soldiers still strike.
    const AddWeaponInfo info = {.TargetPosition = range.Point(Fix(5.5), Fix(6.4))};
    range.Launch(0, info);
    const Entity second = range.Launch(1, info), third = range.Launch(2, info);
    range.Run(1);
    EXPECT_THAT(range.Weapons(), testing::ElementsAre(second, third));
    EXPECT_THAT(range.HitsOnEnemies(),
                testing::ElementsAre(testing::Field(&WeaponAttackElement::WeaponEntity, second)));
    EXPECT_EQ(range.Need<WeaponHits>().WeaponsAttackSoldierMap.All().Count(), 1);
    EXPECT_THAT(ShownInTick(range), testing::ElementsAre("vfx_fall_into_water 2 0", "sfx_fall_into_water"));
}

TEST(WeaponMotion, AWeaponSplitsOnceToEitherSide) {
    ShootingRange range({Arrow(ARRIVE_IMME), Arrow()}, {{"split_new_weapon", "all,1,3,10,4"}});
    range.Launch(0, {range.Point(4, -5, 7), range.Point(4, 0), 0, range.Buffs({0})});
    range.Run(2);
    const std::vector<Entity> children = range.Weapons();
    ASSERT_EQ(children.size(), 3u);
    // The sides alternate while the angle grows by half of the buff's 10 degrees. The ends lie 4
    // tiles beyond the parent's end, so the first child flies to about (3.65, 3.98).
    const double degrees[] = {-5, 10, -15};
    for (size_t number = 0; number < 3; ++number) {
        const double angle = degrees[number] * std::acos(-1) / 180;
        EXPECT_THAT(range.Data(children[number]).End,
                    LiesAt(range.Point(4 + Fix(4 * std::sin(angle)), Fix(4 * std::cos(angle)))));
        EXPECT_EQ(range.Data(children[number]).Buffs, range.Buffs({0}));
    }
    range.Run(7);
    EXPECT_TRUE(range.Weapons().empty());
}

// Weapons without an owner must use the same rows on each device, whoever plays there.
TEST(WeaponMotion, WhatIsNobodysTakesTheRowsOfTheLowestPlayer) {
    SmallTownTables tables;
    tables.Set<WeaponConfig>({Arrow()});
    for (const int64_t local : {7, 4}) {
        MatchSetup setup = {.players = {{.PlayerId = 7}, {.PlayerId = 4}}, .localPlayerId = local};
        const TestMatch match(setup, {}, tables.Finish());
        const auto& spawner = match.Need<WeaponSpawnSystem>();
        // Both players have the same rows, so only the addresses tell whose table is used.
        EXPECT_EQ(&spawner.WeaponsOf(0), &spawner.WeaponsOf(4));
        EXPECT_NE(&spawner.WeaponsOf(0), &spawner.WeaponsOf(7));
    }
}

TEST(WeaponMotion, ASteadyBarrageAllocatesNothing) {
    WeaponConfig puddle = Ray(0);
    puddle.exist_time = 100;
    ShootingRange range({puddle, Arrow(ARRIVE_IMME)});
    for (int number = 0; number < 50; ++number) range.Launch(0, {range.Point(number - 25, 3)});
    auto& weapons = range.Need<WeaponMotionSystem>();
    const auto tick = [&](int second) {
        weapons.AfterAllUpdate();
        for (int number = 0; number < 50; ++number) weapons.AddWeaponById(1, {.TargetPosition = {number, 1, 3}});
        weapons.OnFixedUpdate(second, 1);
        range.world.DestroyWaiting();
    };
    // These ticks let the containers grow to their working size. Allocations count only from the
    // next line on.
    for (int second = 1; second <= 10; ++second) tick(second);
    const AllocationCounter allocations;
    for (int second = 11; second <= 30; ++second) tick(second);
    EXPECT_EQ(allocations.Count(), 0);
    // The last tick has one hit from each of the 50 puddles and the 50 new weapons, which proves
    // that the measured ticks did real work.
    EXPECT_EQ(range.HitsOnEnemies().size(), 100u);
}

}  // namespace weapon_motion_test
