#pragma once

#include <vector>

#include "sim/buffs/game_buff.h"

// The buffs that help one tower or soldier group, and what they add up to. Whoever owns the unit makes its container
// from the active buffs and tells it of every ON_GAME_BUFF_ADDED and ON_GAME_BUFF_REMOVED.
class BuffContainer {
public:
    BuffContainer() = default;  // Of a building that no buff helps.
    BuffContainer(FightUnit unit, const std::vector<GameBuff>& activeBuffs, Fix now);

    // True when the buff concerns the unit. It is taken once only.
    bool OnGameBuffAdded(const GameBuff& buff, Fix now);
    bool OnGameBuffRemoved(const GameBuff& buff);

    // Buffs for that tag help the unit from now on. Tell it of the active ones again.
    void SetExtraTag(std::string tag) { _unit.extraTag = std::move(tag); }

    // What the first values of all buffs of a kind add up to, with the start value and the bounds of that kind:
    // Value(GameBuffType::ATK_DISTANCE) is 1 without buffs. Kept, so it may be read at any time.
    Fix Value(GameBuffType type) const;
    bool HaveBuff(GameBuffType type) const;

    // At least 1.
    int GetMaxHp(int baseHealth) const;

    // What buffs of a kind add for each of `count` others, such as ATK_SPEED_BY_UNIT_COUNT.
    Fix GetRateByCount(GameBuffType type, int count) const;

    // How much faster it recovers because it was hurt a short while ago.
    Fix GetHpRecoverSpeedRateWhenHurt(Fix now) const;
    void OnHurt(Fix now);

    // The unit's own copies: whoever lets a buff act may set its UpdateTime.
    std::vector<GameBuff>& Buffs() { return _buffs; }

private:
    void AddToTotal(GameBuffType type, Fix value);

    FightUnit _unit;
    std::vector<GameBuff> _buffs;
    std::vector<Fix> _totals;  // By kind, as far as there was one.
};
