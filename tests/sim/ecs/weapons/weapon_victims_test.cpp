/*
 * Fights small battles on a ShootingRange and checks who is hurt, how much and how often. The
 * tests place enemies or walls, launch weapons, run some ticks and compare the health that is
 * left. Losses does this for one ray with chosen buffs, while the last test compares the hash of a
 * large fight.
 */
#include "sim/ecs/weapons/shooting_range.h"
#include "support/expected_log.h"

namespace weapon_victims_test {

const WeaponConfig Ray = {
    .atk_0 = 10, .atk_radius_0 = 1, .motion_speed = 5, .damage_type = DamageType::PATH, .weapon_distance = 14};
const WeaponConfig Blast = {.atk_0 = 1, .atk_radius_0 = 5, .motion_type = MotionType::ARRIVE_IMME};
const WeaponConfig Boulder = {.atk_0 = 10,
                              .atk_1 = 50,
                              .atk_radius_0 = 2,
                              .atk_radius_1 = 9,
                              .motion_type = MotionType::ARRIVE_IMME,
                              .target = TargetType::Soldier};

// Shoots a ray along a row of three enemies. Returns the health that each one loses.
std::vector<int> Losses(const BuffTexts& buffs, int generation = 0) {
    BattleTables tables;
    tables.Set<Parameters>({{.BOOM_WEAPON_ID = 1}});
    ShootingRange range({Ray, Blast}, buffs, tables);
    std::vector<Entity> enemies;
    for (const int x : {13, 16, 22}) enemies.push_back(range.Spawn(BattleTables::Dummy, {x, 20}));
    // The second place only gives the direction. The ray flies 14 tiles from x = 10 to 24, past
    // all three enemies, and needs about 28 of the 50 ticks.
    range.Launch(0, {{10, 1, 20}, {11, 1, 20}, generation, range.Buffs({0})});
    range.Run(50);
    EXPECT_TRUE(range.Weapons().empty());
    std::vector<int> losses;
    for (const Entity enemy : enemies) losses.push_back(1000 - range.HealthOf(enemy));
    return losses;
}

TEST(WeaponVictims, ARayHurtsEachOnceAndMayGrowByItsHits) {
    EXPECT_THAT(Losses({}), testing::ElementsAre(10, 10, 10));
    // Each earlier hit adds half of the base attack: 10, then 10 * 1.5, then 10 * 2.
    EXPECT_THAT(Losses({{"atk_rate_by_hit_count", "all,0.5"}}), testing::ElementsAre(10, 15, 20));
}

TEST(WeaponVictims, OneExplodesWithItsOwnAttackAtItsFirstHitUnlessItCameFromAnother) {
    // The blast deals the ray's 10, not the 1 of its own row. Its radius of 5 covers the first
    // enemy, which is thus hurt twice, and the second, 3 tiles on. The third loses nothing,
    // because the ray ends with its explosion.
    EXPECT_THAT(Losses({{"boom_when_hit", "all"}}), testing::ElementsAre(20, 10, 0));
    EXPECT_THAT(Losses({{"boom_when_hit", "all"}}, 1), testing::ElementsAre(10, 10, 10));
}

TEST(WeaponVictims, BuildingsTakeTheFirstHitOfEachWeaponThatTouchesThem) {
    ShootingRange range({Boulder});
    const BuildingDao &touched = range.Put(BattleTables::Wall, {10, 0}),
                      &missed = range.Put(BattleTables::Wall, {10, 1});
    // Taking a wall as one tile wide, the near edge of the first is exactly 2 tiles from 7.5, and
    // the corner of the second about 2.06. The larger atk_1 must hurt neither, so two boulders
    // cost 2 * 10 health.
    for (int count = 0; count < 2; ++count) range.Launch(0, {.TargetPosition = range.Point(Fix(7.5), 0)});
    range.Run(2);
    EXPECT_EQ(touched.health, 80);
    EXPECT_EQ(missed.health, 100);
}

TEST(WeaponVictims, NoHitCountsAgainAfterAFailure) {
    BattleTables tables;
    // Without repairs, a second hit on the wall could not be hidden by regained health.
    tables.Set<Parameters>({{.BUILDING_REPAIR_SPEED = 0}});
    ShootingRange range({Boulder}, {}, tables);
    const BuildingDao& wall = range.Put(BattleTables::Wall, {10, 0});
    range.Launch(0, {.TargetPosition = range.Point(10, 0)});
    range.Run(1);
    // The match has no player 99, so this command makes a later tick fail. The boulder's hit from
    // the first tick must not be dealt again then, so the wall stays at 100 - 10.
    range.Need<WeaponHits>().WeaponCommands.Append({0, {.WeaponSource = {.PlayerId = 99}}});
    const ExpectedLog failure("player 99");
    range.Run(5);
    EXPECT_EQ(wall.health, 90);
}

TEST(WeaponVictims, ABarrageEndsTheSameWithAnyNumberOfWorkers) {
    const auto fight = [](int workers) {
        BattleTables tables;
        tables.Set<Parameters>({{.BOOM_WEAPON_ID = 1}});
        ShootingRange range({Ray, Blast},
                            {{"split_new_weapon", "all,0,2,-1,3"}, {"boom_when_hit", "all"}, {"burn_rate", "all,0.5"}},
                            tables, {}, workers);
        for (int number = 0; number < 400; ++number)
            range.Spawn(BattleTables::Dummy, {10 + number % 20, 6 + number / 20});
        for (int number = 0; number < 600; ++number) {
            const Vector3d start = {8, 1, 6 + Fix(number) / 30};
            // Even weapons split and odd ones explode, and all carry the third buff, so that many
            // effects meet in the same ticks on a block of 20 by 20 enemies.
            range.Need<WeaponMotionSystem>().AddWeaponById(0, {start, {30, 1, 15}, 0, range.Buffs({number % 2, 2})});
        }
        range.Run(32);
        EXPECT_FALSE(range.Weapons().empty());
        return range.Hash().FullValue();
    };
    EXPECT_EQ(fight(1), fight(4));
}

}  // namespace weapon_victims_test
