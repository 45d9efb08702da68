/*
 * Maintains the creation order of the entities in a set of tables. Refresh does nothing unless a
 * table has changed. A single table already has its rows in that order, so FindRuns just lists the
 * stretches between holes. Several tables need one merged list, from which KeepSurvivors drops the
 * removed entities before AppendNewborn adds the new ones.
 */
#include "engine/ecs/entity_order.h"

#include <algorithm>

#include "engine/ecs/world.h"

EntityOrder::EntityOrder(const World& world, std::vector<const ArchetypeTable*> tables)
    : _world(world), _tables(std::move(tables)) {}

void EntityOrder::Refresh() {
    uint64_t changes = 0;
    for (const ArchetypeTable* table : _tables) changes += table->ChangeCount();
    // The counters only grow, so an equal sum means that no table has changed.
    if (changes == _changes) return;
    _changes = changes;
    if (HasRuns()) return FindRuns();
    KeepSurvivors();
    AppendNewborn();
    _count = int(_places.size());
}

const EntityOrder::Run* EntityOrder::RunOf(int number) const {
    // If the runs start at the numbers 0, 5 and 9, number 6 finds the third run, and the one
    // before it holds the entity. There must be at least one run.
    return &*std::prev(std::ranges::upper_bound(_runs, number, {}, &Run::number));
}

void EntityOrder::FindRuns() {
    const ArchetypeTable& table = *_tables.front();
    _runs.clear();
    _count = 0;
    for (auto rows = table.FirstRows(); !rows.Empty(); rows = table.NextRows(rows)) {
        _runs.push_back({rows.first, rows.last - rows.first, _count});
        _count += _runs.back().count;
    }
}

// Drops removed entities and updates the rows of the others.
void EntityOrder::KeepSurvivors() {
    const std::span<Entity> entities = _entities;
    const std::span<Place> places = _places;
    const std::span<const World::Slot> slots = _world._slots;
    size_t kept = 0;
    // `kept` never passes `i`, so writing in place overwrites no unread entry.
    for (size_t i = 0; i < entities.size(); ++i) {
        const Entity entity = entities[i];
        const World::Slot& slot = slots[entity.index];
        if (slot.version != entity.version) continue;
        places[kept] = {places[i].table, slot.row};
        entities[kept++] = entity;
    }
    _places.resize(kept);
    _entities.resize(kept);
}

// Appends the new entities, which are in the last rows of their tables, in the order of creation.
void EntityOrder::AppendNewborn() {
    const size_t known = _places.size();
    for (int number = 0; number < int(_tables.size()); ++number) {
        const ArchetypeTable& table = *_tables[number];
        const Birth* births = table.Column<Birth>();
        for (auto rows = table.FirstRows(); !rows.Empty(); rows = table.NextRows(rows)) {
            // Births rise with the row, so the first known one ends the search in this range.
            for (int row = rows.last - 1; row >= rows.first && births[row] >= _firstUnseen; --row) {
                _places.push_back({number, row});
            }
        }
    }
    const std::span<Place> newborn = std::span(_places).subspan(known);
    // Sorting just these is enough, because they were born after all the known ones.
    std::ranges::sort(newborn, {}, [&](Place place) { return _tables[place.table]->Column<Birth>()[place.row]; });
    for (const Place place : newborn) _entities.push_back(_tables[place.table]->Column<Entity>()[place.row]);
    _firstUnseen = Birth{_world._births};
}
