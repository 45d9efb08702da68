#include "sim/ecs/base/buff_set.h"

#include <functional>

#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/weapons/shooting_range.h"

namespace buff_set_test {

TEST(BuffSet, EachTotalReadsItsOwnKeyFromItsOwnStart) {
    struct Getter {
        std::string key;
        std::function<Fix(const BuffSet&)> read;
        Fix start = 0;
    };
    const Getter rates[] = {
        {"atk_rate", &BuffSet::AttackAddRate},
        {"atk_hp_rate", &BuffSet::AttackHpRate},
        {"crit_rate", &BuffSet::CritRate},
        {"crit_mult", &BuffSet::CritMult},
        {"reduce_damage_rate", &BuffSet::ReduceDamageRate},
        {"atk_speed", &BuffSet::AttackSpeedAddRate},
        {"max_hp_rate", &BuffSet::MaxHealthRate, 1},
        {"atk_distance", &BuffSet::AttackDistanceRate, 1},
        {"hit_fly_distance", &BuffSet::HitFlyDistanceRate, 1},
        {"recover_when_kill_rate", &BuffSet::RecoverRateWhenKill},
        {"moving_speed", &BuffSet::MovingSpeedRate, 1},
        {"poison_rate", &BuffSet::PoisonRate},
        {"burn_rate", &BuffSet::BurnRate},
        {"recover_rate_when_hit", &BuffSet::RecoverRateWhenHit},
        {"atk_radius_rate", &BuffSet::AtkRadiusRate, 1},
        {"explosion_rate_when_kill", &BuffSet::ExplosionRate},
        {"crit_recover_hp_rate", &BuffSet::CritRecoverHpRate},
        {"full_hp_atk_rate", &BuffSet::FullHpAtkAddRate},
        {"atk_rate_to_full_hp_enemy", &BuffSet::AtkRateToFullHpEnemy, 1},
        {"atk_rate_to_burn_enemy", &BuffSet::AtkRateToBurnEnemy, 1},
        {"atk_rate_to_poison_enemy", &BuffSet::AtkRateToPoisonEnemy, 1},
        {"low_hp_high_atk_speed", &BuffSet::LowHpAttackSpeedRate},
        {"low_hp_high_atk", &BuffSet::LowHpAttackAddRate},
        {"weapon_distance_rate", &BuffSet::WeaponDistanceRate, 1},
        {"atk_rate_by_enemy_count", &BuffSet::AtkAddRateByEnemyCount},
        {"ink_rate_every_atk", &BuffSet::InkRate},
        {"exp_rate_every_atk", &BuffSet::ExpRate},
        {"hp_recover_sp_by_nearby_enemy", &BuffSet::HpRecoverSpeedByNearbyEnemyCount},
        {"atk_by_nearby_enemy_count", &BuffSet::AtkRateByNearbyEnemy},
        {"atk_rate_by_distance", &BuffSet::AtkRateByDistance},
        {"atk_rate_by_hit_count", &BuffSet::AtkRateByWeaponHitCount},
        {"recover_hp_rate", &BuffSet::HealthRecoverRatePerSec},
        {"back_fire_hp_rate", &BuffSet::BackFireHpRate},
        {"back_fire_damage_rate", &BuffSet::BackFireDamageRate},
    };
    for (const Getter& given : rates) {
        const TestBuffs buffs({{given.key, "all,0.125"}, {given.key, "all,0.25"}});
        for (const Getter& asked : rates) {
            EXPECT_EQ(asked.read(buffs.set), asked.start + (&asked == &given ? Fix(0.375) : Fix::Zero))
                << asked.key << " with " << given.key;
        }
    }

    const std::pair<std::string, int (BuffSet::*)() const> values[] = {
        {"atk_value", &BuffSet::AttackAddValue},         {"reduce_damage_value", &BuffSet::ReduceDamageValue},
        {"max_hp_value", &BuffSet::MaxHealthAddValue},   {"recover_when_kill_value", &BuffSet::RecoverValueWhenKill},
        {"add_weapon_count", &BuffSet::AddWeaponCount},  {"recover_value_when_hit", &BuffSet::RecoverValueWhenHit},
        {"hp_cost_every_atk", &BuffSet::HpCostEveryAtk}, {"recover_hp_value", &BuffSet::HealthRecoverValuePerSec},
    };
    for (const auto& given : values) {
        const TestBuffs buffs(
            {{given.first, "all,3"}, {given.first, "all,4"}, {given.first, "all,2.5"}});  // 2.5 is no valid integer.
        for (const auto& [key, read] : values) EXPECT_EQ((buffs.set.*read)(), key == given.first ? 7 : 0) << key;
    }
}

TEST(BuffSet, SomeTotalsHaveBounds) {
    const TestBuffs buffs({{"reduce_damage_rate", "all,0.7"},
                           {"atk_distance", "all,-0.95"},
                           {"low_hp_high_atk", "all,-1"},
                           {"low_hp_high_atk_speed", "all,-1"},
                           {"recover_hp_rate", "all,-1"},
                           {"recover_hp_value", "all,-1"},
                           {"max_hp_rate", "all,-2"}});
    EXPECT_EQ(buffs.set.ReduceDamageRate(), Fix(0.6));
    EXPECT_EQ(buffs.set.AttackDistanceRate(), Fix::PointOne);
    EXPECT_EQ(buffs.set.LowHpAttackAddRate(), 0);
    EXPECT_EQ(buffs.set.LowHpAttackSpeedRate(), 0);
    EXPECT_EQ(buffs.set.HealthRecoverRatePerSec(), 0);
    EXPECT_EQ(buffs.set.HealthRecoverValuePerSec(), 0);
    EXPECT_EQ(buffs.set.GetMaxHp(100), 1);
    EXPECT_EQ(TestBuffs({{"max_hp_rate", "all,0.5"}, {"max_hp_value", "all,20"}}).set.GetMaxHp(100), 170);

    const EnemyBuffComponentData wave = {.AttackRate = 0, .ExpRate = -1};
    EXPECT_EQ(wave.GetAtk(10), 1);
    EXPECT_EQ(wave.GetExp(10), 0);
}

TEST(BuffSet, RatesByCountRunFromTheirFirstValueToTheirSecond) {
    const TestBuffs buffs({{"atk_by_unit_count", "all,0.1,0.5,0.05"},
                           {"atk_sp_by_all_unit_count", "all,0.5,0.1,-0.1"},
                           {"atk_rate_if_tag_less_equal", "all,0.25,3"}});
    for (const auto& [count, rate] : {std::pair(0, 0.1), {4, 0.3}, {20, 0.5}})
        EXPECT_NEAR(double(buffs.set.GetAtkRateByUnitCount(count)), rate, 1e-6);
    for (const auto& [count, rate] : {std::pair(2, 0.3), {10, 0.1}})
        EXPECT_NEAR(double(buffs.set.GetAtkSpeedRateByAllUnitCount(count)), rate, 1e-6);
    EXPECT_EQ(buffs.set.GetAtkRateIfCountLessThan(3), Fix(0.25));
    EXPECT_EQ(buffs.set.GetAtkRateIfCountLessThan(4), 0);
    EXPECT_EQ(buffs.set.GetCritRateIfCountLessThan(3), 0);
}

TEST(BuffSet, TheFirstRandomRateCountsAndRecoveryIsFasterAfterAHurt) {
    EXPECT_EQ(BuffSet().RandomAtkRateBounds(), std::pair(Fix::One, Fix::One));
    const TestBuffs buffs({{"random_atk_rate", "all,0.5,2"},
                           {"random_atk_rate", "all,3,4"},
                           {"hp_recover_speed", "all,0.5"},
                           {"hp_recover_speed_when_hurt", "all,2,3"}});
    EXPECT_EQ(buffs.set.RandomAtkRateBounds(), std::pair(Fix::Half, Fix(2)));

    const GameBuffComponent soldier = {.Elements = {{1, 0}, {2, 1}, {3, 2}, {4, 3, 10}}, .Buffs = &buffs.set};
    EXPECT_EQ(GetHealthRecoverSpeedRate(soldier, Fix(12.9)), Fix(3.5));
    EXPECT_EQ(GetHealthRecoverSpeedRate(soldier, 13), Fix(1.5));
}

TEST(BuffSets, TheSameRowsGiveTheSameSetAndUnknownOnesAreLeftOut) {
    ShootingRange range({}, {{"atk_rate", "all,0.5"}, {"atk_value", "all,2"}});
    const BuffSet* both = range.Buffs({0, 1});
    EXPECT_EQ(range.Buffs({0, 99, 1, -1}), both);
    EXPECT_EQ(&range.Need<BuffSets>().With(*range.Buffs({0}), LocalPlayer, 1), both);
    EXPECT_EQ(range.Buffs({0, 0})->AttackAddRate(), 1);
}

}  // namespace buff_set_test
