#pragma once

#include <vector>

#include "sim/buffs/buff_totals.h"
#include "sim/buffs/game_buff_base.h"

// The buffs of one tower or soldier group, and their totals. Controllers must pass it every added or removed buff.
class BuffContainer : public BuffTotals {
    using enum GameBuffType;

public:
    BuffContainer() = default;
    BuffContainer(FightUnit unit, const std::vector<GameBuffBase>& activeBuffs, Fix now);

    // These return true if the unit's buffs have changed.
    bool OnGameBuffAdded(const GameBuffBase& buff, Fix now);
    bool OnGameBuffRemoved(const GameBuffBase& buff);

    // Gives the unit an additional tag. Then call OnGameBuffAdded with each active buff for this tag.
    void SetExtraTag(std::string tag) { _unit.extraTag = std::move(tag); }

    Fix HpRecoverSpeed() const { return 1 + Total(HP_RECOVER_SPEED); }
    bool AutoReborn() const { return HaveBuff(BUILDING_AUTO_REBORN); }
    Fix RebornRate() const { return Mathd::Min(Total(REBORN_RATE), Fix(0.8)); }
    Fix AttackRadiusRate() const { return Mathd::Max(1 + Total(ATK_RADIUS_RATE), Fix::PointOne); }

    // False if the buff would change nothing, because the unit already has enough of its kind.
    bool HasUseFor(const GameBuffConfig& buff) const;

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
    FightUnit _unit;
    std::vector<GameBuffBase> _buffs;
};
