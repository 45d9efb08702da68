#include "sim/buffs/buff_container.h"

#include <algorithm>

#include "sim/math/mathd.h"

using enum GameBuffType;

namespace {

struct Bounds {
    Fix start = 0;
    Fix min = Fix::MinValue, max = Fix::MaxValue;
};

Bounds BoundsOf(GameBuffType type) {
    switch (type) {
        case MAX_HP_RATE:
        case HP_RECOVER_SPEED:
        case HIT_FLY_DISTANCE:
        case WEAPON_DISTANCE_RATE:
            return {.start = 1};
        case ATK_DISTANCE:
        case ATK_RADIUS_RATE:
            return {.start = 1, .min = Fix::PointOne};
        case RECOVER_HP_RATE:
        case RECOVER_HP_VALUE:
        case LOW_HP_HIGH_ATK_SPEED:
            return {.min = 0};
        case REDUCE_DAMAGE_RATE:
            return {.max = Fix(0.6)};
        case REBORN_RATE:
            return {.max = Fix(0.8)};
        default:
            return {};
    }
}

}  // namespace

BuffContainer::BuffContainer(FightUnit unit, const std::vector<GameBuff>& activeBuffs, Fix now)
    : _unit(std::move(unit)) {
    for (const GameBuff& buff : activeBuffs) OnGameBuffAdded(buff, now);
}

bool BuffContainer::OnGameBuffAdded(const GameBuff& buff, Fix now) {
    const bool isKnown = std::ranges::find(_buffs, buff.UniqueId, &GameBuff::UniqueId) != _buffs.end();
    if (isKnown || !buff.IsBuffForTarget(_unit)) return false;
    _buffs.push_back(buff);
    _buffs.back().UpdateTime = now;
    AddToTotal(buff.Type(), buff.Number(1));
    return true;
}

bool BuffContainer::OnGameBuffRemoved(const GameBuff& buff) {
    const auto own = std::ranges::find(_buffs, buff.UniqueId, &GameBuff::UniqueId);
    if (own == _buffs.end()) return false;
    _buffs.erase(own);
    AddToTotal(buff.Type(), -buff.Number(1));
    return true;
}

void BuffContainer::AddToTotal(GameBuffType type, Fix value) {
    if (size_t(type) >= _totals.size()) _totals.resize(size_t(type) + 1);
    _totals[size_t(type)] += value;
}

Fix BuffContainer::Value(GameBuffType type) const {
    const Bounds bounds = BoundsOf(type);
    const Fix total = size_t(type) < _totals.size() ? _totals[size_t(type)] : Fix::Zero;
    return Mathd::Clamp(bounds.start + total, bounds.min, bounds.max);
}

bool BuffContainer::HaveBuff(GameBuffType type) const {
    return std::ranges::find(_buffs, type, &GameBuff::Type) != _buffs.end();
}

int BuffContainer::GetMaxHp(int baseHealth) const {
    return std::max(1, int(Value(MAX_HP_RATE) * baseHealth + Value(MAX_HP_VALUE)));
}

Fix BuffContainer::GetRateByCount(GameBuffType type, int count) const {
    Fix rate;
    for (const GameBuff& buff : _buffs) {
        if (buff.Type() != type) continue;
        const Fix a = buff.Number(1), b = buff.Number(2);
        rate += Mathd::Clamp(buff.Number(3) * count, Mathd::Min(a, b), Mathd::Max(a, b));
    }
    return rate;
}

Fix BuffContainer::GetHpRecoverSpeedRateWhenHurt(Fix now) const {
    Fix rate;
    for (const GameBuff& buff : _buffs) {
        if (buff.Type() == HP_RECOVER_SPEED_WHEN_HURT && now - buff.UpdateTime < buff.Number(2)) rate += buff.Number(1);
    }
    return rate;
}

void BuffContainer::OnHurt(Fix now) {
    for (GameBuff& buff : _buffs) {
        if (buff.Type() == HP_RECOVER_SPEED_WHEN_HURT) buff.UpdateTime = now;
    }
}
