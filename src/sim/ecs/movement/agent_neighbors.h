#pragma once

#include <array>
#include <cstdint>

#include "sim/ecs/base/enemy_grid.h"

// The enemies that one steers clear of: the eight nearest of those closer than 1. Of two that are equally near, the one
// that stands earlier in the grid comes first.
class AgentNeighbors {
public:
    static constexpr size_t MaxNeighborCount = 8;

    AgentNeighbors(const EnemyGrid& grid, Entity self, Vector2d position);

    size_t Count() const { return _count; }

    // In the grid's All() and Motions(); the nearest has the rank 0.
    size_t PlaceOf(size_t rank) const { return uint32_t(_nearest[rank]); }

private:
    // The squared distance, which is all fraction, above the place: one comparison orders by both.
    using Key = uint64_t;

    void KeepNearest(std::span<const Key> candidates);

    std::array<Key, MaxNeighborCount> _nearest;
    size_t _count = 0;
};
