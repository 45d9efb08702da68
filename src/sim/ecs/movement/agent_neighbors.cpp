#include "sim/ecs/movement/agent_neighbors.h"

#include <algorithm>
#include <utility>

// The loops don't branch on distances, because the processor would often mispredict such branches in a crowd.

AgentNeighbors::AgentNeighbors(const EnemyGrid& grid, Entity self, Vector2d position) {
    _nearest.fill(UINT64_MAX);
    std::array<Key, 64> candidates;
    size_t count = 0;
    const int x = Mathd::FloorToInt(position.x), z = Mathd::FloorToInt(position.y);
    const QuadrantData* const first = grid.All().data();
    for (int column = x - 1; column <= x + 1; ++column) {
        for (const QuadrantData& other : grid.Cells(column, z - 1, z + 1)) {
            const Fix distanceSq = Vector2d::DistanceSqr(position, other.Position);
            candidates[count] = Key(distanceSq.Raw()) << 32 | Key(&other - first);
            count += (distanceSq < Fix::One) & (other.Enemy.index != self.index);
            if (count == candidates.size()) KeepNearest({candidates.data(), std::exchange(count, 0)});
        }
    }
    KeepNearest({candidates.data(), count});
}

// Inserts the candidates into the sorted list. Each place keeps the smaller key and passes the larger one to the next
// place.
void AgentNeighbors::KeepNearest(std::span<const Key> candidates) {
    std::array<Key, MaxNeighborCount> nearest = _nearest;  // A local copy, which stays in registers.
    for (Key key : candidates) {
#pragma GCC unroll 8
        for (Key& kept : nearest) {
            const Key smaller = std::min(key, kept);
            key ^= kept ^ smaller;
            kept = smaller;
        }
    }
    _nearest = nearest;
    _count = std::min(MaxNeighborCount, _count + candidates.size());
}
