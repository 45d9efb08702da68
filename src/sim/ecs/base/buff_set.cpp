#include "sim/ecs/base/buff_set.h"

#include "engine/base/scope.h"
#include "sim/data/lookups/match_tables.h"

BuffSet::BuffSet(std::vector<const GameBuffConfig*> rows) : _rows(std::move(rows)) {
    for (const GameBuffConfig* row : _rows) Add(*row);
}

std::pair<Fix, Fix> BuffSet::RandomAtkRateBounds() const {
    if (!HaveBuff(RANDOM_ATK_RATE)) return {1, 1};
    const GameBuffConfig& first = **std::ranges::find(_rows, RANDOM_ATK_RATE, &GameBuffConfig::type);
    return {first.Number(1), first.Number(2)};
}

Fix BuffSet::GetRateByCount(GameBuffType type, int count) const {
    Fix rate;
    if (!HaveBuff(type)) return rate;
    for (const GameBuffConfig* row : _rows) {
        if (row->type != type) continue;
        const Fix start = row->Number(1), bound = row->Number(2);
        rate += Mathd::Clamp(start + row->Number(3) * count, Mathd::Min(start, bound), Mathd::Max(start, bound));
    }
    return rate;
}

Fix BuffSet::GetRateIfCountLessEqual(GameBuffType type, int count) const {
    Fix rate;
    if (!HaveBuff(type)) return rate;
    for (const GameBuffConfig* row : _rows) {
        if (row->type == type && count <= row->Integer(2)) rate += row->Number(1);
    }
    return rate;
}

BuffSets::BuffSets(Scope& match) : _tables(match.Need<MatchTables>()) {}

const BuffSet& BuffSets::Of(int64_t playerId, std::span<const int> buffIds) {
    const auto& table = _tables.Of(playerId).Get<GameBuffConfig>();
    const std::lock_guard lock(_lock);
    _wanted.clear();
    for (const int id : buffIds) _wanted.push_back(table.At(id));
    return FindOrMake();
}

const BuffSet& BuffSets::With(const BuffSet& buffs, int64_t playerId, int buffId) {
    const std::lock_guard lock(_lock);
    _wanted.assign(buffs.Rows().begin(), buffs.Rows().end());
    _wanted.push_back(_tables.Of(playerId).Get<GameBuffConfig>().At(buffId));
    return FindOrMake();
}

const BuffSet& BuffSets::FindOrMake() {
    std::erase(_wanted, nullptr);
    return _sets.try_emplace(_wanted, _wanted).first->second;
}
