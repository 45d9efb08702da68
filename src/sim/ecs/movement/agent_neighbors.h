#pragma once

#include <array>
#include <cstdint>

#include "sim/ecs/base/enemy_grid.h"

// The enemies that an enemy avoids: the eight nearest within a distance of 1.
class AgentNeighbors {
public:
    static constexpr size_t MaxNeighborCount = 8;

    AgentNeighbors(const EnemyGrid& grid, Entity self, Vector2d position);

    size_t Count() const { return _count; }

    // A neighbour's index in the grid's All() and Motions(). The nearest neighbour has rank 0.
    size_t PlaceOf(size_t rank) const { return uint32_t(_nearest[rank]); }

private:
    // A neighbour: its squared distance (below 1) in the upper 32 bits, its index in the lower.
    using Key = uint64_t;

    void KeepNearest(std::span<const Key> candidates);

    std::array<Key, MaxNeighborCount> _nearest;
    size_t _count = 0;
};
