#pragma once

#include <array>

#include "sim/math/vectord.h"

// The cells into which spatial hashes sort units.
namespace CollisionDetectHelper {

// The column or row of cells in which a coordinate lies. Exact, where the division of two Fix is not.
constexpr int32_t CellAlong(Fix place, int32_t cellWidth) {
    const int64_t whole = place.Raw() >> 32;
    return int32_t(whole / cellWidth - (whole % cellWidth < 0));
}

// The number of the cell at `position`. Unique for a thousand cells side by side.
constexpr int32_t GetPositionToQuadrantKey(Vector2d position, int32_t cellWidth) {
    return CellAlong(position.x, cellWidth) + CellAlong(position.y, cellWidth) * 1000;
}

// To the neighbours of a cell, clockwise.
inline constexpr std::array<TileIndex, 8> EightDirections = {
    {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}}};

// One of them by its place, as flow fields keep it. Any other number leads nowhere: (0, 0).
constexpr TileIndex GetDirByDirIndex(int index) {
    return size_t(index) < EightDirections.size() ? EightDirections[size_t(index)] : TileIndex();
}

}  // namespace CollisionDetectHelper
