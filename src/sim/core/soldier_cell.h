#pragma once

#include "sim/math/vectord.h"

// A soldier's position. The middle of the cell (x, y) is the corner between the tiles (x, y) and (x + 1, y + 1).
struct SoldierCell {
    int32_t x = 0, y = 0;

    static constexpr SoldierCell None() { return {-1, -1}; }
    static constexpr SoldierCell At(Vector2d point) {
        return {int32_t(point.x.Raw() >> 32), int32_t(point.y.Raw() >> 32)};
    }

    constexpr Vector2d Corner() const { return {x, y}; }
    constexpr Vector2d Middle() const { return Corner() + Vector2d(Fix(0.5), Fix(0.5)); }

    // The tile whose weight in the MapGrid applies to this cell.
    constexpr TileIndex WeighedTile() const { return {x + 1, y + 1}; }

    constexpr bool operator==(const SoldierCell&) const = default;
    RECORD(SoldierCell, x, y)
};
