#include "sim/buffs/buff_container.h"

#include <algorithm>

BuffContainer::BuffContainer(FightUnit unit, const std::vector<GameBuffBase>& activeBuffs, Fix now)
    : _unit(std::move(unit)) {
    for (const GameBuffBase& buff : activeBuffs) OnGameBuffAdded(buff, now);
}

bool BuffContainer::OnGameBuffAdded(const GameBuffBase& buff, Fix now) {
    const bool isKnown = std::ranges::find(_buffs, buff.UniqueId, &GameBuffBase::UniqueId) != _buffs.end();
    if (isKnown || !buff.IsBuffForTarget(_unit)) return false;
    _buffs.push_back(buff);
    _buffs.back().UpdateTime = now;
    Add(*buff.config);
    return true;
}

bool BuffContainer::OnGameBuffRemoved(const GameBuffBase& buff) {
    const auto own = std::ranges::find(_buffs, buff.UniqueId, &GameBuffBase::UniqueId);
    if (own == _buffs.end()) return false;
    std::iter_swap(own, _buffs.end() - 1);
    _buffs.pop_back();
    Add(*buff.config, -1);
    return true;
}

bool BuffContainer::HasUseFor(const GameBuffConfig& buff) const {
    switch (buff.type) {
        case RANDOM_ATK_RATE:
        case CRIT_BURN:
        case CRIT_POISON:
        case BOOM_WHEN_HIT:
        case BURN_EXPLOSION_WHEN_HIT:
        case BURN_EXPLOSION_WHEN_KILL:
        case POISON_EXPAND_WHEN_HIT:
        case POISON_EXPLOSION_WHEN_KILL:
        case BUILDING_AUTO_REBORN:
            return !HaveBuff(buff.type);
        case CRIT_EVERY_N_ATK:
            return std::ranges::none_of(_buffs, [&](const GameBuffBase& own) {
                return own.Type() == CRIT_EVERY_N_ATK && own.Integer(1) == buff.Integer(1);
            });
        case CRIT_RATE:
        case BURN_RATE:
        case POISON_RATE:
            return Total(buff.type) < 1;
        default:
            return true;
    }
}

Fix BuffContainer::GetRateByCount(GameBuffType type, int count) const {
    Fix rate;
    for (const GameBuffBase& buff : _buffs) {
        if (buff.Type() != type) continue;
        const Fix a = buff.Number(1), b = buff.Number(2);
        rate += Mathd::Clamp(buff.Number(3) * count, Mathd::Min(a, b), Mathd::Max(a, b));
    }
    return rate;
}

Fix BuffContainer::GetRateIfCountLessThan(GameBuffType type, int count) const {
    Fix rate;
    for (const GameBuffBase& buff : _buffs) {
        if (buff.Type() == type && count <= buff.Integer(2)) rate += buff.Number(1);
    }
    return rate;
}

Fix BuffContainer::GetHpRecoverSpeedRateWhenHurt(Fix now) const {
    Fix rate;
    for (const GameBuffBase& buff : _buffs) {
        if (buff.Type() == HP_RECOVER_SPEED_WHEN_HURT && now - buff.UpdateTime < buff.Number(2)) rate += buff.Number(1);
    }
    return rate;
}

void BuffContainer::OnHurt(Fix now) {
    for (GameBuffBase& buff : _buffs) {
        if (buff.Type() == HP_RECOVER_SPEED_WHEN_HURT) buff.UpdateTime = now;
    }
}

void BuffContainer::ToUnsafeList(std::vector<int>& buffIds) const {
    buffIds.clear();
    for (const GameBuffBase& buff : _buffs) buffIds.push_back(buff.BuffId);
}
