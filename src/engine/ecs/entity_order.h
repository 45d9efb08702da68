#pragma once

#include <span>
#include <vector>

#include "engine/ecs/archetype_table.h"

class World;

// The rows of all entities in some archetype tables, in the order of creation.
class EntityOrder {
public:
    // Entities in consecutive rows.
    struct Run {
        int row, count;
        int number;  // The first entity's number in the order.
    };

    struct Place {
        int table;  // Index in Tables().
        int row;
    };

    EntityOrder(const World& world, std::vector<const ArchetypeTable*> tables);

    void Refresh();

    const std::vector<const ArchetypeTable*>& Tables() const { return _tables; }
    int Count() const { return _count; }

    // If true, use RunOf. Otherwise, use Places.
    bool HasRuns() const { return _tables.size() == 1; }
    const Run* RunOf(int number) const;
    std::span<const Place> Places() const { return _places; }

private:
    void FindRuns();
    void KeepSurvivors();
    void AppendNewborn();

    const World& _world;
    std::vector<const ArchetypeTable*> _tables;
    uint64_t _changes = 0;  // The sum of the tables' ChangeCount at the last refresh.
    int _count = 0;

    std::vector<Run> _runs;

    std::vector<Place> _places;
    std::vector<Entity> _entities;
    Birth _firstUnseen{0};
};
