#pragma once

#include <algorithm>
#include <vector>

#include "sim/data/rows/buff_rows.h"
#include "sim/math/mathd.h"

// What the buffs of a unit or a weapon add up to.
class BuffTotals {
    using enum GameBuffType;

public:
    bool HaveBuff(GameBuffType type) const { return Of(type).count > 0; }

    // The sum of all buffs of a type. A buff with the param "all,0.5" adds 0.5.
    Fix Total(GameBuffType type) const { return Of(type).sum; }

    Fix MaxHealthRate() const { return 1 + Total(MAX_HP_RATE); }
    int MaxHealthAddValue() const { return IntegerTotal(MAX_HP_VALUE); }
    int GetMaxHp(int baseHealth) const {  // At least 1.
        return std::max(int(MaxHealthRate() * baseHealth) + MaxHealthAddValue(), 1);
    }
    Fix HealthRecoverRatePerSec() const { return Mathd::Max(Total(RECOVER_HP_RATE), 0); }
    int HealthRecoverValuePerSec() const { return std::max(IntegerTotal(RECOVER_HP_VALUE), 0); }
    Fix HpRecoverSpeedByNearbyEnemyCount() const { return Total(HP_RECOVER_SP_BY_NEARBY_ENEMY); }

    Fix AttackAddRate() const { return Total(ATK_RATE); }
    int AttackAddValue() const { return IntegerTotal(ATK_VALUE); }
    Fix AttackHpRate() const { return Total(ATK_HP_RATE); }
    Fix CritRate() const { return Total(CRIT_RATE); }
    Fix CritMult() const { return Total(CRIT_MULT); }
    Fix AttackSpeedAddRate() const { return Total(ATK_SPEED); }
    Fix LowHpAttackSpeedRate() const { return Mathd::Max(Total(LOW_HP_HIGH_ATK_SPEED), 0); }
    Fix AttackDistanceRate() const { return Mathd::Max(1 + Total(ATK_DISTANCE), Fix::PointOne); }
    Fix WeaponDistanceRate() const { return 1 + Total(WEAPON_DISTANCE_RATE); }
    Fix HitFlyDistanceRate() const { return 1 + Total(HIT_FLY_DISTANCE); }
    int AddWeaponCount() const { return IntegerTotal(ADD_WEAPON_COUNT); }

    Fix ReduceDamageRate() const { return Mathd::Min(Total(REDUCE_DAMAGE_RATE), Fix(0.6)); }
    int ReduceDamageValue() const { return IntegerTotal(REDUCE_DAMAGE_VALUE); }
    Fix BackFireDamageRate() const { return Total(BACK_FIRE_DAMAGE_RATE); }
    Fix BackFireHpRate() const { return Total(BACK_FIRE_HP_RATE); }

    Fix RecoverRateWhenKill() const { return Total(RECOVER_WHEN_KILL_RATE); }
    int RecoverValueWhenKill() const { return IntegerTotal(RECOVER_WHEN_KILL_VALUE); }
    Fix RecoverRateWhenHit() const { return Total(RECOVER_RATE_WHEN_HIT); }
    int RecoverValueWhenHit() const { return IntegerTotal(RECOVER_VALUE_WHEN_HIT); }
    Fix CritRecoverHpRate() const { return Total(CRIT_RECOVER_HP_RATE); }
    Fix InkRate() const { return Total(INK_RATE_EVERY_ATK); }
    Fix ExpRate() const { return Total(EXP_RATE_EVERY_ATK); }
    int HpCostEveryAtk() const { return IntegerTotal(HP_COST_EVERY_ATK); }

protected:
    // `count` is -1 if the buff ends.
    void Add(const GameBuffConfig& buff, int count = 1) {
        if (size_t(buff.type) >= _kinds.size()) _kinds.resize(size_t(buff.type) + 1);
        Kind& kind = _kinds[size_t(buff.type)];
        kind.sum += count * buff.Number(1);
        kind.integerSum += count * buff.Integer(1);
        kind.count += count;
    }

private:
    struct Kind {
        Fix sum;
        int integerSum = 0;
        int count = 0;
    };
    Kind Of(GameBuffType type) const { return size_t(type) < _kinds.size() ? _kinds[size_t(type)] : Kind(); }
    int IntegerTotal(GameBuffType type) const { return Of(type).integerSum; }

    std::vector<Kind> _kinds;  // By type.
};
