#pragma once

#include <span>
#include <vector>

#include "engine/ecs/archetype_table.h"

class World;

// Where the entities of some archetype tables lie, in the order of their creation. All queries that match the same
// tables share one, so it is brought up to date once after entities came or went.
class EntityOrder {
public:
    // Entities side by side.
    struct Run {
        int row, count;
        int number;  // Of the first, in the order.
    };

    struct Place {
        int table;  // Among Tables().
        int row;
    };

    EntityOrder(const World& world, std::vector<const ArchetypeTable*> tables);

    void Refresh();

    const std::vector<const ArchetypeTable*>& Tables() const { return _tables; }
    int Count() const { return _count; }

    // One table is told by its runs from hole to hole. Several take turns too often for that: each entity has a place.
    bool HasRuns() const { return _tables.size() == 1; }
    const Run* RunOf(int number) const;
    std::span<const Place> Places() const { return _places; }

private:
    void FindRuns();
    void KeepSurvivors();
    void AppendNewborn();

    const World& _world;
    std::vector<const ArchetypeTable*> _tables;
    uint64_t _changes = 0;  // Of all tables, at the last refresh.
    int _count = 0;

    std::vector<Run> _runs;

    std::vector<Place> _places;
    std::vector<Entity> _entities;  // Of the places.
    Birth _firstUnseen{0};
};
