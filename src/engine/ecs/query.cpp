#include "engine/ecs/query.h"

#include <stdexcept>

#include "engine/base/absent_error.h"

QueryBase::QueryBase(World& world, std::vector<uint32_t> with, std::vector<uint32_t> without)
    : _world(world), _with(std::move(with)), _without(std::move(without)) {}

QueryBase::Walk::Walk(QueryBase& query) : _world(query._world) {
    if (PassPart::Current) throw std::logic_error("a walk begins on the main thread");
    query.Refresh();
    ++_world._walks;
}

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
    for (; _tablesSeen < _world._tables.size(); ++_tablesSeen) {
        const ArchetypeTable& table = *_world._tables[_tablesSeen];
        if (Matches(table)) _sources.push_back({&table});
    }
    uint64_t changes = 0;
    for (const Source& source : _sources) changes += source.table->ChangeCount();
    if (changes != _changes) FindRuns();
    _changes = changes;
}

bool QueryBase::Matches(const ArchetypeTable& table) const {
    const auto has = [&](uint32_t type) { return table.Has(type); };
    return !table.HoldsTemplates() && std::ranges::all_of(_with, has) && std::ranges::none_of(_without, has);
}

// Merges the tables by birth: the one with the oldest entity goes on until another has an older one.
void QueryBase::FindRuns() {
    _runs.clear();
    for (Source& source : _sources) source.Start();
    for (int number = 0;; number += _runs.back().count) {
        Source* oldest = nullptr;
        Birth birth = Birth::None, nextBirth = Birth::None;
        for (Source& source : _sources) {
            if (source.birth < birth) {
                oldest = &source;
                nextBirth = std::exchange(birth, source.birth);
            } else {
                nextBirth = std::min(nextBirth, source.birth);
            }
        }
        if (!oldest) return;
        const int first = oldest->rows.first;
        _runs.push_back({oldest->table, first, oldest->PassOlderThan(nextBirth), number});
    }
}

void QueryBase::Source::Start() {
    rows = table->FirstRows();
    FindBirth();
}

// Gives how many rows it passed. Searches in growing steps: tables that take turns give short runs, others long ones.
int QueryBase::Source::PassOlderThan(Birth other) {
    const Birth* births = table->Column<Birth>() + rows.first;
    const int count = rows.last - rows.first;
    int step = 1;
    while (step < count && births[step] < other) step *= 2;
    const int passed = int(std::lower_bound(births + step / 2, births + std::min(step, count), other) - births);
    rows.first += passed;
    if (rows.Empty()) rows = table->NextRows(rows);
    FindBirth();
    return passed;
}

void QueryBase::Source::FindBirth() { birth = rows.Empty() ? Birth::None : table->Column<Birth>()[rows.first]; }
