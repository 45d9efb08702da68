#pragma once

#include <array>

#include "sim/math/vectord.h"

// Cells of spatial hashes, and directions on a grid. All positions are in tiles.
namespace CollisionDetectHelper {

// The index of the cell that contains a coordinate. Exact, unlike a division of Fix numbers.
constexpr int32_t CellAlong(Fix place, int32_t cellWidth) {
    const int64_t whole = place.Raw() >> 32;
    return int32_t(whole / cellWidth - (whole % cellWidth < 0));
}

// The key of the cell at `position`. Unique in a grid less than a thousand cells wide.
constexpr int32_t GetPositionToQuadrantKey(Vector2d position, int32_t cellWidth) {
    return CellAlong(position.x, cellWidth) + CellAlong(position.y, cellWidth) * 1000;
}

// The steps to the eight neighbours of a cell, clockwise from the top.
inline constexpr std::array<TileIndex, 8> EightDirections = {
    {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}}};

// EightDirections[index], or (0, 0) if there is no such index. Flow fields store these indexes.
constexpr TileIndex GetDirByDirIndex(int index) {
    return size_t(index) < EightDirections.size() ? EightDirections[size_t(index)] : TileIndex();
}

}  // namespace CollisionDetectHelper
