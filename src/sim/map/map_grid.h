#pragma once

#include <algorithm>

#include "sim/core/tile_type.h"
#include "sim/map/map_algorithms.h"
#include "sim/map/tile_map.h"

constexpr bool IsTerrainEdge(TileType type) { return type < TileType::LAND; }
constexpr bool IsTerrainForBuilding(TileType type) {
    return type == TileType::LAND || type == TileType::STONE || type == TileType::AURA;
}
constexpr bool IsTerrainNaturalResource(TileType type) {
    return type == TileType::TREE || type == TileType::STONE || type == TileType::AURA;
}
constexpr bool IsTerrainRemovableNaturalResource(TileType type) {
    return type == TileType::STONE_RES || type == TileType::TREE_RES || type == TileType::AURA_RES;
}

// For whom a way is. The weight of a tile is what a step onto it costs.
enum class NavMap { Labor, Soldier };
inline constexpr int16_t BlockedWeight = -1;
inline constexpr int16_t DefaultWeight = 1;    // Free ground, where people also stop.
inline constexpr int16_t ObstacleWeight = 50;  // Under buildings: walked through where no way leads round.

enum class TileState : uint8_t { Hidden = 0, Unlocked = 2 };

// The land of a match, tile by tile: match.Need<MapGrid>(). All questions about a tile are answered here, also in
// jobs, for the land changes only between them. The questions take any tile; off the map lies ENEMY_LAND.
struct MapGrid {
    int Width() const { return terrain.Width(); }

    // Whether it lies within the map's margin, at least `padding` tiles from it.
    bool IsInside(TileIndex tile, int padding = 0) const {
        return MapAlgorithms::IsInsideMap(tile, Width(), extendWidth, padding);
    }
    TileType GetTerrainByIndex(TileIndex tile) const { return terrain.Get(tile, TileType::ENEMY_LAND); }
    bool CanUnlock(TileIndex tile) const { return GetTerrainByIndex(tile) != TileType::ENEMY_LAND; }
    bool IsTileUnlocked(TileIndex tile) const { return state.Get(tile, TileState::Hidden) == TileState::Unlocked; }
    bool IsTileWillUnlock(TileIndex tile) const { return willUnlock.Get(tile, false); }

    // As far as the land decides it, not what stands there.
    bool IsTileCanBuild(TileIndex tile) const {
        return IsInside(tile, 1) && IsTileUnlocked(tile) && IsTerrainForBuilding(terrain[tile]);
    }
    int GetTileProductivityLevel(TileIndex tile) const {
        return IsTerrainForBuilding(GetTerrainByIndex(tile)) ? std::max(0, productivity[tile] - 1) : 0;
    }

    // BlockedWeight for a closed tile; `forNavigation` also on hidden tiles and in the margin.
    int GetTileWeight(TileIndex tile, NavMap map, bool forNavigation) const {
        if (forNavigation && !(IsTileUnlocked(tile) && IsInside(tile))) return BlockedWeight;
        return weights[size_t(map)].Get(tile, BlockedWeight);
    }

    // Whether people can be sent there.
    bool IsWalkable(TileIndex tile, NavMap map) const { return GetTileWeight(tile, map, true) == DefaultWeight; }

    bool IsObstacleForEnemy(TileIndex tile) const { return enemyObstacle.Get(tile, false); }

    // The land, which only this folder changes.
    int extendWidth = 0;  // Of the margin, where the enemies gather and no building can stand.
    TileMap<TileType> terrain;
    TileMap<uint8_t> productivity;  // 0 to 4; what grows on a tile is one less.
    TileMap<TileState> state;
    TileMap<uint8_t> willUnlock;  // An exploration is on its way there.
    TileMap<int16_t> weights[2];  // By NavMap.
    TileMap<uint8_t> enemyObstacle;

    // The town, which only the buildings' folder changes.
    TileMap<int32_t> building;    // The tile id of the one that stands there, or -1.
    TileMap<uint8_t> coverCount;  // How many buildings keep the tile to themselves.
    TileMap<int8_t> road;         // A RoadStateType, or -1.
};
