#pragma once

#include <array>
#include <span>
#include <vector>

#include "sim/math/vectord.h"

// Where tiles lie, and where the squares of tiles that buildings stand on touch each other.
//
// A building is placed by its middle tile. One of even width has no middle: it reaches one tile further right and up.
namespace MapAlgorithms {

// Up, right, down, left. All eight: CollisionDetectHelper::EightDirections.
inline constexpr std::array<TileIndex, 4> NeighborOffsetList4 = {{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};

// The tile as one number, on maps of less than 1000 tiles a side.
constexpr int32_t GetTileIdByIndex(TileIndex tile) { return tile.y * 1000 + tile.x; }
constexpr TileIndex GetTileIndexById(int32_t id) { return {id % 1000, id / 1000}; }

// On the screen the map's y is the depth z, and the ground lies at the height 1.
constexpr Vector3 GetTilePositionByTileIndex(TileIndex tile) { return {float(tile.x), 1, float(tile.y)}; }
TileIndex GetTileIndexByPosition(Vector3 position);  // The nearest tile; halves go to the even one.

// The cell that a unit is in: a place in space counts for the cell it is cut to, one on the plane for the nearest.
constexpr TileIndex GetEnemyIndexByPosition(const Vector3d& position) {
    return {Mathd::FloorToInt(position.x), Mathd::FloorToInt(position.z)};
}
constexpr TileIndex GetEnemyIndexByPosition(const Vector2d& position) {
    return {Mathd::RoundToInt(position.x), Mathd::RoundToInt(position.y)};
}

// The tiles that a building of that width covers, the given one last. The order decides what is found first.
std::vector<TileIndex> GetItemCoveredIndexByIndex(TileIndex index, int width);

// The ring of tiles around them.
std::vector<TileIndex> GetOutlineIndexesByIndex(TileIndex index, int width);

// All tiles at most `rings` steps away, where a step may also go to a corner or not. Without the tile itself.
std::vector<TileIndex> GetNeighborIndexByIndex(TileIndex index, bool includeCorner, int rings);

// The tiles that touch an area of any shape, in the order in which its own tiles find them.
std::vector<TileIndex> GetOutlineByArea(std::span<const TileIndex> area, bool includeCorner);

// Whether a building of that width at `center` covers the tile.
constexpr bool IsTileInArea(TileIndex tile, TileIndex center, int width) {
    const int reach = width / 2, back = reach - (width % 2 == 0);
    const TileIndex offset = tile - center;
    return -back <= offset.x && offset.x <= reach && -back <= offset.y && offset.y <= reach;
}

// Whether the tile lies within the margin of `extendWidth` tiles around a map, `padding` further in.
constexpr bool IsInsideMap(TileIndex tile, int mapSize, int extendWidth, int padding) {
    const int before = extendWidth + padding, behind = mapSize - before;
    return before < tile.x && tile.x < behind && before < tile.y && tile.y < behind;
}

// Whether two buildings stand side by side: those of one type touch, others have a lane of one tile between them.
bool IsTwoBuildingNeighbor(TileIndex index0, TileIndex index1, int width0, int width1, bool sameType);

// On which side of the first building the second one touches it, as a place in NeighborOffsetList4, or -1.
int GetNeighborBuildingDirIndex(TileIndex index0, TileIndex index1, int width0, int width1);

// On both axes.
constexpr bool IsTwoBuildingInRange(TileIndex index0, TileIndex index1, Fix range) {
    return Mathd::Abs(index0.x - index1.x) <= range && Mathd::Abs(index0.y - index1.y) <= range;
}

}  // namespace MapAlgorithms
