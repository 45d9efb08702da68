#pragma once

#include <vector>

#include "sim/buffs/game_buff_base.h"
#include "sim/math/mathd.h"

// The buffs of one tower or soldier group, and their totals. Controllers must pass it every added or removed buff.
class BuffContainer {
    using enum GameBuffType;

public:
    BuffContainer() = default;
    BuffContainer(FightUnit unit, const std::vector<GameBuffBase>& activeBuffs, Fix now);

    // These return true if the unit's buffs have changed.
    bool OnGameBuffAdded(const GameBuffBase& buff, Fix now);
    bool OnGameBuffRemoved(const GameBuffBase& buff);

    // Gives the unit an additional tag. Then call OnGameBuffAdded with each active buff for this tag.
    void SetExtraTag(std::string tag) { _unit.extraTag = std::move(tag); }

    // The combined effects of all buffs.
    Fix MaxHealthRate() const { return 1 + Total(MAX_HP_RATE); }
    int MaxHealthAddValue() const { return int(Total(MAX_HP_VALUE)); }
    Fix HealthRecoverRatePerSec() const { return Mathd::Max(Total(RECOVER_HP_RATE), 0); }
    int HealthRecoverValuePerSec() const { return int(Mathd::Max(Total(RECOVER_HP_VALUE), 0)); }
    Fix HpRecoverSpeed() const { return 1 + Total(HP_RECOVER_SPEED); }
    Fix HpRecoverSpeedByNearbyEnemyCount() const { return Total(HP_RECOVER_SP_BY_NEARBY_ENEMY); }
    bool AutoReborn() const { return HaveBuff(BUILDING_AUTO_REBORN); }
    Fix RebornRate() const { return Mathd::Min(Total(REBORN_RATE), Fix(0.8)); }

    Fix AttackAddRate() const { return Total(ATK_RATE); }
    int AttackAddValue() const { return int(Total(ATK_VALUE)); }
    Fix AttackHpRate() const { return Total(ATK_HP_RATE); }
    Fix CritRate() const { return Total(CRIT_RATE); }
    Fix CritMult() const { return Total(CRIT_MULT); }
    Fix AttackSpeedAddRate() const { return Total(ATK_SPEED); }
    Fix LowHpAttackSpeedRate() const { return Mathd::Max(Total(LOW_HP_HIGH_ATK_SPEED), 0); }
    Fix AttackDistanceRate() const { return Mathd::Max(1 + Total(ATK_DISTANCE), Fix::PointOne); }
    Fix AttackRadiusRate() const { return Mathd::Max(1 + Total(ATK_RADIUS_RATE), Fix::PointOne); }
    Fix WeaponDistanceRate() const { return 1 + Total(WEAPON_DISTANCE_RATE); }
    Fix HitFlyDistanceRate() const { return 1 + Total(HIT_FLY_DISTANCE); }
    int AddWeaponCount() const { return int(Total(ADD_WEAPON_COUNT)); }

    Fix ReduceDamageRate() const { return Mathd::Min(Total(REDUCE_DAMAGE_RATE), Fix(0.6)); }
    int ReduceDamageValue() const { return int(Total(REDUCE_DAMAGE_VALUE)); }
    Fix BackFireDamageRate() const { return Total(BACK_FIRE_DAMAGE_RATE); }
    Fix BackFireHpRate() const { return Total(BACK_FIRE_HP_RATE); }

    Fix RecoverRateWhenKill() const { return Total(RECOVER_WHEN_KILL_RATE); }
    int RecoverValueWhenKill() const { return int(Total(RECOVER_WHEN_KILL_VALUE)); }
    Fix RecoverRateWhenHit() const { return Total(RECOVER_RATE_WHEN_HIT); }
    int RecoverValueWhenHit() const { return int(Total(RECOVER_VALUE_WHEN_HIT)); }
    Fix CritRecoverHpRate() const { return Total(CRIT_RECOVER_HP_RATE); }
    Fix InkRate() const { return Total(INK_RATE_EVERY_ATK); }
    Fix ExpRate() const { return Total(EXP_RATE_EVERY_ATK); }
    int HpCostEveryAtk() const { return int(Total(HP_COST_EVERY_ATK)); }

    bool HaveBuff(GameBuffType type) const;

    // False if the buff would change nothing, because the unit already has enough of its kind.
    bool HasUseFor(const GameBuffConfig& buff) const;

    int GetMaxHp(int baseHealth) const;  // At least 1.

    // Adds up the buffs of a type. Each one gives its rate times `count`, within its own limits.
    Fix GetRateByCount(GameBuffType type, int count) const;
    Fix AtkSpeedByUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_UNIT_COUNT, count); }
    Fix AtkSpeedByAllUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_ALL_UNIT_COUNT, count); }

    // The sum for all buffs of a type. A buff counts only while `count` is not above its limit.
    Fix GetRateIfCountLessThan(GameBuffType type, int count) const;

    // Returns the extra recovery speed from buffs of the type HP_RECOVER_SPEED_WHEN_HURT.
    Fix GetHpRecoverSpeedRateWhenHurt(Fix now) const;
    void OnHurt(Fix now);

    // The unit's own copies of its buffs, each with its own UpdateTime.
    std::vector<GameBuffBase>& Buffs() { return _buffs; }

    // Replaces the content of `buffIds` with the row ids of all buffs.
    void ToUnsafeList(std::vector<int>& buffIds) const;

private:
    // The sum of all buffs of a type. A buff with the param "all,0.5" adds 0.5.
    Fix Total(GameBuffType type) const { return size_t(type) < _totals.size() ? _totals[size_t(type)] : Fix::Zero; }
    void AddToTotal(GameBuffType type, Fix value);

    FightUnit _unit;
    std::vector<GameBuffBase> _buffs;
    std::vector<Fix> _totals;  // By type.
};
