#pragma once

#include <cstdint>

#include "engine/math/vector.h"
#include "sim/math/vectord.h"

// Random numbers that are always the same for a tile.
class TileChance {
public:
    explicit TileChance(TileIndex tile) : _state(uint32_t(tile.x) * 73856093u ^ uint32_t(tile.y) * 19349663u) {}

    float Float(float low, float high) { return Lerp(low, high, float(Next() >> 8) / float(1 << 24)); }
    int Below(int count) { return int(Next() >> 8) % count; }

private:
    uint32_t Next() {
        _state = _state * 747796405u + 2891336453u;
        const uint32_t word = ((_state >> ((_state >> 28) + 4)) ^ _state) * 277803737u;
        return (word >> 22) ^ word;
    }

    uint32_t _state;
};
