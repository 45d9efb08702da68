#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <mutex>
#include <span>
#include <utility>
#include <vector>

#include "sim/data/rows/buff_rows.h"
#include "sim/math/mathd.h"

class MatchTables;
class Scope;

// The buffs of a soldier or a weapon. A set never changes and lives as long as the match.
class BuffSet {
    using enum GameBuffType;

public:
    BuffSet() = default;
    explicit BuffSet(std::vector<const GameBuffConfig*> rows);

    // In the order in which the buffs were added.
    std::span<const GameBuffConfig* const> Rows() const { return _rows; }

    bool HaveBuff(GameBuffType type) const { return _kinds[size_t(type)].count > 0; }
    Fix Total(GameBuffType type) const { return _kinds[size_t(type)].total; }

    Fix AttackAddRate() const { return Total(ATK_RATE); }
    int AttackAddValue() const { return IntegerTotal(ATK_VALUE); }
    Fix AtkHpRate() const { return Total(ATK_HP_RATE); }
    Fix CritRate() const { return Total(CRIT_RATE); }
    Fix CritMult() const { return Total(CRIT_MULT); }
    Fix AttackSpeedAddRate() const { return Total(ATK_SPEED); }
    Fix FullHpAtkAddRate() const { return Total(FULL_HP_ATK_RATE); }
    Fix AtkRateToFullHpEnemy() const { return 1 + Total(ATK_RATE_TO_FULL_HP_ENEMY); }
    Fix AtkRateToBurnEnemy() const { return 1 + Total(ATK_RATE_TO_BURN_ENEMY); }
    Fix AtkRateToPoisonEnemy() const { return 1 + Total(ATK_RATE_TO_POISON_ENEMY); }
    Fix LowHpAttackSpeedRate() const { return Mathd::Max(Total(LOW_HP_HIGH_ATK_SPEED), 0); }
    Fix LowHpAttackAddRate() const { return Mathd::Max(Total(LOW_HP_HIGH_ATK), 0); }
    Fix AtkAddRateByEnemyCount() const { return Total(ATK_BY_ENEMY_COUNT); }
    Fix AtkRateByNearbyEnemy() const { return Total(ATK_BY_NEARBY_ENEMY_COUNT); }
    Fix AtkRateByDistance() const { return Total(ATK_RATE_BY_DISTANCE); }
    Fix AtkRateByWeaponHitCount() const { return Total(ATK_RATE_BY_HIT_COUNT); }

    Fix GetAtkSpeedRateByUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_UNIT_COUNT, count); }
    Fix GetAtkRateByUnitCount(int count) const { return GetRateByCount(ATK_BY_UNIT_COUNT, count); }
    Fix GetAtkSpeedRateByAllUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_ALL_UNIT_COUNT, count); }
    Fix GetAtkRateByAllUnitCount(int count) const { return GetRateByCount(ATK_BY_ALL_UNIT_COUNT, count); }
    Fix GetCritRateBySameTagCount(int count) const { return GetRateByCount(CRIT_BY_SAME_TAG_COUNT, count); }
    Fix GetAtkRateBySameTagCount(int count) const { return GetRateByCount(ATK_BY_SAME_TAG_COUNT, count); }
    Fix GetAtkRateIfCountLessThan(int count) const {
        return GetRateIfCountLessEqual(ATK_RATE_IF_TAG_LESS_EQUAL, count);
    }
    Fix GetCritRateIfCountLessThan(int count) const {
        return GetRateIfCountLessEqual(CRIT_RATE_IF_TAG_LESS_EQUAL, count);
    }

    int WeaponCount() const { return IntegerTotal(ADD_WEAPON_COUNT); }
    Fix WeaponDistanceRate() const { return 1 + Total(WEAPON_DISTANCE_RATE); }
    Fix AtkRadiusRate() const { return 1 + Total(ATK_RADIUS_RATE); }
    Fix HitFlyDistanceRate() const { return 1 + Total(HIT_FLY_DISTANCE); }
    Fix PoisonRate() const { return Total(POISON_RATE); }
    Fix BurnRate() const { return Total(BURN_RATE); }
    Fix ExplosionRate() const { return Total(EXPLOSION_RATE_WHEN_KILL); }
    bool PoisonExplosionWhenKill() const { return HaveBuff(POISON_EXPLOSION_WHEN_KILL); }
    bool BurnExplosionWhenKill() const { return HaveBuff(BURN_EXPLOSION_WHEN_KILL); }
    bool BurnExplosionWhenHit() const { return HaveBuff(BURN_EXPLOSION_WHEN_HIT); }
    bool PoisonExpandWhenHit() const { return HaveBuff(POISON_EXPAND_WHEN_HIT); }
    bool CritBurn() const { return HaveBuff(CRIT_BURN); }
    bool CritPoison() const { return HaveBuff(CRIT_POISON); }
    bool BoomWhenHit() const { return HaveBuff(BOOM_WHEN_HIT); }
    Fix InkRate() const { return Total(INK_RATE_EVERY_ATK); }
    Fix ExpRate() const { return Total(EXP_RATE_EVERY_ATK); }
    int HpCostEveryAtk() const { return IntegerTotal(HP_COST_EVERY_ATK); }

    Fix MaxHpRate() const { return 1 + Total(MAX_HP_RATE); }
    int MaxHpAddValue() const { return IntegerTotal(MAX_HP_VALUE); }
    int ReduceDamageValue() const { return IntegerTotal(REDUCE_DAMAGE_VALUE); }
    Fix BackFireHealthRate() const { return Total(BACK_FIRE_HP_RATE); }
    Fix BackFireDamageRate() const { return Total(BACK_FIRE_DAMAGE_RATE); }
    Fix HealthRecoverRatePerSec() const { return Mathd::Max(Total(RECOVER_HP_RATE), 0); }
    Fix HpRecoverSpeedByNearbyEnemy() const { return Total(HP_RECOVER_SP_BY_NEARBY_ENEMY); }
    Fix RecoverRateWhenKill() const { return Total(RECOVER_WHEN_KILL_RATE); }
    int RecoverValueWhenKill() const { return IntegerTotal(RECOVER_WHEN_KILL_VALUE); }
    Fix RecoverRateWhenHit() const { return Total(RECOVER_RATE_WHEN_HIT); }
    int RecoverValueWhenHit() const { return IntegerTotal(RECOVER_VALUE_WHEN_HIT); }
    Fix CritRecoverHpRate() const { return Total(CRIT_RECOVER_HP_RATE); }
    Fix MovingSpeedRate() const { return 1 + Total(MOVING_SPEED); }

    Fix AttackDistanceRate() const { return Mathd::Max(1 + Total(ATK_DISTANCE), Fix::PointOne); }
    Fix ReduceDamageRate() const { return Mathd::Min(Total(REDUCE_DAMAGE_RATE), Fix(0.6)); }
    int HealthRecoverValuePerSec() const { return std::max(IntegerTotal(RECOVER_HP_VALUE), 0); }
    int GetMaxHp(int base) const { return std::max(int(MaxHpRate() * base) + MaxHpAddValue(), 1); }
    std::pair<Fix, Fix> RandomAtkRateBounds() const;

private:
    int IntegerTotal(GameBuffType type) const { return _kinds[size_t(type)].integerTotal; }
    Fix GetRateByCount(GameBuffType type, int count) const;
    Fix GetRateIfCountLessEqual(GameBuffType type, int count) const;

    struct Kind {
        Fix total;  // The sum of the second parameter of all buffs of this type.
        int integerTotal = 0;
        int count = 0;
    };
    std::vector<const GameBuffConfig*> _rows;
    std::array<Kind, size_t(ADD_FIGHT_UNIT) + 1> _kinds;  // By type. ADD_FIGHT_UNIT is the last type.
};

// All BuffSets of a match. Of and With take a lock, so that several threads can call them.
class BuffSets {
public:
    explicit BuffSets(Scope& match);

    const BuffSet& None() const { return _none; }

    // Ignores unknown ids.
    const BuffSet& Of(int64_t playerId, std::span<const int> buffIds);

    const BuffSet& With(const BuffSet& buffs, int64_t playerId, int buffId);

private:
    const BuffSet& FindOrMake();

    const MatchTables& _tables;
    BuffSet _none;
    std::mutex _lock;
    std::vector<const GameBuffConfig*> _wanted;  // Reused to avoid allocations.
    std::map<std::vector<const GameBuffConfig*>, BuffSet> _sets;
};
