#include "engine/ecs/query.h"

QueryBase::QueryBase(World& world, std::vector<uint32_t> with, std::vector<uint32_t> without)
    : _world(world), _with(std::move(with)), _without(std::move(without)) {}

int QueryBase::Count() {
    Refresh();
    return _runs.empty() ? 0 : _runs.back().number + _runs.back().count;
}

Entity QueryBase::Single() {
    if (Count() != 1) throw AbsentError("the one entity of its kind");
    return *_runs.front().Column<Entity>();
}

int QueryBase::RunOf(int number) const {
    return int(std::ranges::upper_bound(_runs, number, {}, &Run::number) - _runs.begin()) - 1;
}

void QueryBase::Refresh() {
    if (_changes == _world._changes) return;
    _changes = _world._changes;
    for (; _tablesSeen < _world._tables.size(); ++_tablesSeen) {
        const EntityTable& table = *_world._tables[_tablesSeen];
        if (Matches(table)) _sources.push_back({&table});
    }
    FindRuns();
}

bool QueryBase::Matches(const EntityTable& table) const {
    const auto has = [&](uint32_t type) { return table.Has(type); };
    return !table.HoldsTemplates() && std::ranges::all_of(_with, has) && std::ranges::none_of(_without, has);
}

// Merges the tables by birth: the one with the oldest entity goes on until another one has an older.
void QueryBase::FindRuns() {
    _runs.clear();
    for (Source& source : _sources) source.StartAt(0);
    for (int number = 0; !_sources.empty(); number += _runs.back().count) {
        const auto two = _sources.begin() + std::min<size_t>(_sources.size(), 2);
        std::ranges::partial_sort(_sources, two, {}, &Source::birth);
        Source& oldest = _sources.front();
        if (oldest.rows.Empty()) return;
        const int end = _sources.size() == 1 ? oldest.rows.last : oldest.RowBornAfter(_sources[1].birth);
        _runs.push_back({oldest.table, oldest.rows.first, end - oldest.rows.first, number});
        oldest.StartAt(end);
    }
}

void QueryBase::Source::StartAt(int row) {
    rows = table->NextRows(row);
    birth = rows.Empty() ? UINT64_MAX : table->Column<EntityTable::Birth>()[rows.first].number;
}

int QueryBase::Source::RowBornAfter(uint64_t other) const {
    const auto* births = table->Column<EntityTable::Birth>();
    const std::span rest(births + rows.first, births + rows.last);
    return rows.first + int(std::ranges::lower_bound(rest, other, {}, &EntityTable::Birth::number) - rest.begin());
}
