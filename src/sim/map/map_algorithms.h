#pragma once

#include <array>
#include <span>
#include <vector>

#include "sim/math/vectord.h"

// A building's index is its middle tile. With an even width, it reaches one tile further to the right and upwards.
namespace MapAlgorithms {

// Up, right, down, left. CollisionDetectHelper::EightDirections has the diagonals, too.
inline constexpr std::array<TileIndex, 4> NeighborOffsetList4 = {{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};

// The tile as one number, on maps of less than 1000 tiles a side.
constexpr int32_t GetTileIdByIndex(TileIndex tile) { return tile.y * 1000 + tile.x; }
constexpr TileIndex GetTileIndexById(int32_t id) { return {id % 1000, id / 1000}; }

// In the 3D world, the map's y axis is the z axis, and the ground is at height 1.
constexpr Vector3 GetTilePositionByTileIndex(TileIndex tile) { return {float(tile.x), 1, float(tile.y)}; }
TileIndex GetTileIndexByPosition(Vector3 position);  // The nearest tile. Halves round to even.

// The cell of a unit. Rounds a 3D position down, and a 2D position to the nearest cell.
constexpr TileIndex GetEnemyIndexByPosition(const Vector3d& position) {
    return {Mathd::FloorToInt(position.x), Mathd::FloorToInt(position.z)};
}
constexpr TileIndex GetEnemyIndexByPosition(const Vector2d& position) {
    return {Mathd::RoundToInt(position.x), Mathd::RoundToInt(position.y)};
}

// The tiles that a building covers, `index` last. Searches depend on the order.
std::vector<TileIndex> GetItemCoveredIndexByIndex(TileIndex index, int width);

std::vector<TileIndex> GetOutlineIndexesByIndex(TileIndex index, int width);

// All tiles at most `rings` steps away from `index`, without `index` itself.
std::vector<TileIndex> GetNeighborIndexByIndex(TileIndex index, bool includeCorner, int rings);

// The tiles around an area of any shape. The neighbours of the area's first tile come first, then those of the second,
// and so on.
std::vector<TileIndex> GetOutlineByArea(std::span<const TileIndex> area, bool includeCorner);

constexpr bool IsTileInArea(TileIndex tile, TileIndex center, int width) {
    const int reach = width / 2, back = reach - (width % 2 == 0);
    const TileIndex offset = tile - center;
    return -back <= offset.x && offset.x <= reach && -back <= offset.y && offset.y <= reach;
}

// Whether the tile is on the map and at least `padding` tiles away from its margin.
constexpr bool IsInsideMap(TileIndex tile, int mapSize, int extendWidth, int padding) {
    const int before = extendWidth + padding, behind = mapSize - before;
    // On the left and the lower side, the padding is one tile wider.
    return before < tile.x && tile.x < behind && before < tile.y && tile.y < behind;
}

// Two buildings of the same type are neighbours if their sides touch.
// Buildings of different types are neighbours if there is exactly one tile between them.
bool IsTwoBuildingNeighbor(TileIndex index0, TileIndex index1, int width0, int width1, bool sameType);

// The side of the first building that touches the second, as an index into NeighborOffsetList4.
int GetNeighborBuildingDirIndex(TileIndex index0, TileIndex index1, int width0, int width1);

// Whether the middle tiles of two buildings are at most `range` apart on each axis.
constexpr bool IsTwoBuildingInRange(TileIndex index0, TileIndex index1, Fix range) {
    return Mathd::Abs(index0.x - index1.x) <= range && Mathd::Abs(index0.y - index1.y) <= range;
}

}  // namespace MapAlgorithms
