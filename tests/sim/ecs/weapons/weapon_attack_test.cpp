/*
 * Tests how a weapon's row, its buffs and the state of its shooter become the hits that it
 * records. A Shot holds all of these inputs, and Hits computes the result afresh at each call
 * without a match, so a test can change a field and ask again. The first tests cover the amount of
 * damage and the role of chance, the later ones what else a hit carries and what a launch can
 * override.
 */
#include "sim/ecs/weapons/weapon_attack.h"

#include "sim/ecs/weapons/shooting_range.h"
#include "sim/math/random_helper.h"

namespace weapon_attack_test {

using namespace WeaponAttackFlag;

// A weapon with attack 100 that has flown 7 tiles and hit twice.
struct Shot {
    explicit Shot(const BuffTexts& texts = {}) : buffs(texts) {}

    std::vector<WeaponAttackElement> Hits(Fix now = 0) const {
        WeaponHits hits(40);
        // The 20 is the number of enemies: at a rate of 0.01 for each, atk_rate_by_enemy_count
        // turns 100 into 120.
        WeaponAttack{{}, weapon, source, now, 20}.RecordWeaponAttack(weapon.End, hits);
        return {hits.WeaponsAttackEnemyMap.All().begin(), hits.WeaponsAttackEnemyMap.All().end()};
    }
    WeaponAttackElement Hit(Fix now = 0) const { return Hits(now).at(0); }

    TestBuffs buffs;
    WeaponConfig config = {.atk_0 = 100, .atk_radius_0 = 2, .atk_radius_1 = 3, .crit_mult = 2, .hit_fly_distance = 1};
    // Points into this same Shot, so a copied Shot would still use the row and buffs of the first.
    // Both are declared above and exist by now.
    WeaponDataComponent weapon = {
        .Config = &config, .Buffs = &buffs.set, .Start = {3, 9, 5}, .End = {10, 1, 5}, .HitCount = 2};
    // The four counts are all different, so a damage of 110, 120, 130 or 140 tells which of them a
    // buff has read.
    WeaponSourceComponent source = {.CurrentHealth = 16,
                                    .MaxHealth = 64,
                                    .CurrentGroupUnitCount = 1,
                                    .AllUnitCount = 2,
                                    .SameTagCount = 3,
                                    .NearbyEnemyCount = 4};
};

TEST(WeaponAttack, BuffsAddToTheDamage) {
    // Rates multiply the attack of 100, and flat values come on top: 150 + 7 + 0.25 * 64, the
    // maximum health. With 16 of 64 health, low_hp_high_atk adds the missing 0.75. Two earlier
    // hits at 0.25 make 150, and a limit of 3 includes a count of 3. The critical multiplier grows
    // from 2 to 2.5, and a chance of 3 * 0.5 is certain. A positive attack never falls below 1.
    const struct {
        BuffTexts buffs;
        int damage;
    } Cases[] = {
        {{}, 100},
        {{{"atk_rate", "all,0.5"}, {"atk_value", "all,7"}, {"atk_hp_rate", "all,0.25"}}, 150 + 7 + 16},
        {{{"full_hp_atk_rate", "all,1"}}, 100},
        {{{"low_hp_high_atk", "all,1"}}, 175},
        {{{"atk_rate_by_enemy_count", "all,0.01"}}, 120},
        {{{"atk_rate_by_distance", "all,0.101"}}, 140},
        {{{"atk_rate_by_hit_count", "all,0.25"}}, 150},
        {{{"atk_by_unit_count", "all,0,1,0.1"}}, 110},
        {{{"atk_by_all_unit_count", "all,0,1,0.1"}}, 120},
        {{{"atk_by_same_tag_count", "all,0,1,0.1"}}, 130},
        {{{"atk_by_nearby_enemy_count", "all,0.1"}}, 140},
        {{{"atk_rate_if_tag_less_equal", "all,0.5,3"}}, 150},
        {{{"crit_rate", "all,1"}, {"crit_mult", "all,0.5"}}, 250},
        {{{"crit_by_same_tag_count", "all,0,1,0.5"}}, 200},
        {{{"crit_rate_if_tag_less_equal", "all,1,3"}}, 200},
        {{{"atk_rate", "all,-1"}}, 1},
    };
    for (const auto& [buffs, damage] : Cases) EXPECT_EQ(Shot(buffs).Hit().Atk, damage) << testing::PrintToString(buffs);

    Shot unhurt(BuffTexts{{"full_hp_atk_rate", "all,1"}});
    unhurt.source.CurrentHealth = 64;
    EXPECT_EQ(unhurt.Hit().Atk, 200);

    Shot calm(BuffTexts{{"low_hp_high_atk", "all,1.2"}});
    // The missing share of health comes out just below 0 here and must not reduce the attack.
    calm.source.CurrentHealth = calm.source.MaxHealth = 130;
    EXPECT_EQ(calm.Hit().Atk, 100) << "130 / 130 is slightly more than 1";
}

TEST(WeaponAttack, LuckFollowsFromThePlaceAndTheTime) {
    const Shot shot({{"crit_rate", "all,0.5"},
                     {"poison_rate", "all,0.5"},
                     {"burn_rate", "all,0.5"},
                     {"random_atk_rate", "all,0.8,1.2"}});
    for (int second = 0; second < 30; ++second) {
        // The seed is made of the x and z of the end point, 10 and 5, and 100 times the time. The
        // same place and time thus give the same luck whenever the match is repeated.
        const int seed = 10 + 5 + second * 100;
        const auto drawn = [](int from, int flag) { return RandomHelper::RandomFix01(from) < Fix::Half ? flag : 0; };
        const WeaponAttackElement hit = shot.Hit(second);
        // Critical hit, poison and burning use neighbouring seeds, so they are drawn independently
        // of each other.
        EXPECT_EQ(hit.Flags, drawn(seed, Crit) | drawn(seed + 1, Poison) | drawn(seed + 2, Burn));
        // The random factor is applied after the critical multiplier, and the fraction is cut off.
        EXPECT_EQ(hit.Atk, int((hit.Flags & Crit ? 200 : 100) * RandomHelper::RandomFix(Fix(0.8), Fix(1.2), seed - 1)));
    }
}

TEST(WeaponAttack, AHitCarriesWhatItsVictimsNeed) {
    Shot shot({{"atk_rate_to_full_hp_enemy", "all,0.5"},
               {"atk_rate_to_burn_enemy", "all,1"},
               {"atk_rate_to_poison_enemy", "all,2"},
               {"atk_radius_rate", "all,0.5"},
               {"hit_fly_distance", "all,1"},
               {"crit_burn", "all"},
               {"crit_poison", "all"},
               {"burn_explosion_when_kill", "all"},
               {"poison_expand_when_hit", "all"}});
    const WeaponAttackElement hit = shot.Hit();
    // These are alternatives for different victims, not parts of a sum: 100 * 1.5, 100 * 2 and 100
    // * 3.
    EXPECT_THAT((std::vector{hit.FullAtk, hit.BurnAtk, hit.PoisonAtk}), testing::ElementsAre(150, 200, 300));
    EXPECT_EQ(hit.Radius, 3);
    EXPECT_EQ(hit.HitFlyDistance, 2);
    // Neither crit_burn nor crit_poison shows yet, because they need a critical hit. AlwaysCrit
    // below brings both.
    EXPECT_EQ(hit.Flags, BurnExplosionWhenKill | PoisonExpandWhenHit);

    shot.source.AlwaysCrit = true;
    EXPECT_EQ(shot.Hit().Flags, hit.Flags | Crit | Burn | Poison);
}

TEST(WeaponAttack, WhatIsGivenAtTheLaunchReplacesBothHitsOfTheRow) {
    Shot shot(BuffTexts{{"atk_value", "all,5"}});
    EXPECT_EQ(shot.Hits().size(), 1u);  // A hit with attack 0 does not count, even if buffs add to it.

    // Replaces the attack of both hits, so the second, which had none, now counts too. Each keeps
    // its own radius until RealRadius is set. A negative attack heals, and its sign survives the
    // rounding away from 0.
    shot.weapon.RealAtk = -5;
    const auto hits = shot.Hits();
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[1].Atk, -1);  // The attack of -5 and the buff give 0, which becomes -1.
    EXPECT_EQ(hits[0].Radius, 2);
    EXPECT_EQ(hits[1].Radius, 3);

    shot.weapon.RealRadius = 7;
    EXPECT_EQ(shot.Hits()[1].Radius, 7);
}

}  // namespace weapon_attack_test
