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

// Each tile has a weight for workers and one for soldiers: the cost of a step onto it.
enum class NavMap { Labor, Soldier };
inline constexpr int16_t BlockedWeight = -1;
inline constexpr int16_t DefaultWeight = 1;  // Free ground, where people can stop.
// People cross ground of this weight only if the way around is much longer.
inline constexpr int16_t ObstacleWeight = 50;

enum class TileState : uint8_t { Hidden = 0, Unlocked = 2 };

// The land of a match, tile by tile. It changes only between jobs, so jobs may read it.
struct MapGrid {
    int Width() const { return terrain.Width(); }

    // See IsInsideMap for `padding`.
    bool IsInside(TileIndex tile, int padding = 0) const {
        return MapAlgorithms::IsInsideMap(tile, Width(), extendWidth, padding);
    }
    TileType GetTerrainByIndex(TileIndex tile) const { return terrain.Get(tile, TileType::ENEMY_LAND); }
    bool CanUnlock(TileIndex tile) const { return GetTerrainByIndex(tile) != TileType::ENEMY_LAND; }
    bool IsTileUnlocked(TileIndex tile) const { return state.Get(tile, TileState::Hidden) == TileState::Unlocked; }
    bool IsTileWillUnlock(TileIndex tile) const { return willUnlock.Get(tile, false); }

    // Considers only the land, not the buildings on it.
    bool IsTileCanBuild(TileIndex tile) const {
        return IsInside(tile, 1) && IsTileUnlocked(tile) && IsTerrainForBuilding(terrain[tile]);
    }
    int GetTileProductivityLevel(TileIndex tile) const {
        return IsTerrainForBuilding(GetTerrainByIndex(tile)) ? std::max(0, productivity[tile] - 1) : 0;
    }

    // Returns BlockedWeight if nobody can enter the tile. `forNavigation` also blocks hidden tiles and the margin.
    int GetTileWeight(TileIndex tile, NavMap map, bool forNavigation) const {
        if (forNavigation && !(IsTileUnlocked(tile) && IsInside(tile))) return BlockedWeight;
        return weights[size_t(map)].Get(tile, BlockedWeight);
    }

    // Whether the tile is unlocked and free ground. False in the margin.
    bool IsWalkable(TileIndex tile, NavMap map) const { return GetTileWeight(tile, map, true) == DefaultWeight; }

    bool IsObstacleForEnemy(TileIndex tile) const { return enemyObstacle.Get(tile, false); }

    // The land. Only the code in sim/map changes these members.
    int extendWidth = 0;  // The width of the margin, where enemies gather and nothing can be built.
    TileMap<TileType> terrain;
    TileMap<uint8_t> productivity;  // 0 to 4. GetTileProductivityLevel returns the level that buildings use.
    TileMap<TileState> state;
    TileMap<uint8_t> willUnlock;  // Whether an exploration will unlock the tile.
    TileMap<int16_t> weights[2];  // Indexed by NavMap.
    TileMap<uint8_t> enemyObstacle;

    // Buildings and roads. The code in sim/building keeps these three maps up to date.
    TileMap<int32_t> building;    // For each tile, the id of its building's middle tile, or -1.
    TileMap<uint8_t> coverCount;  // How many buildings reserve the tile.
    TileMap<int8_t> road;         // A RoadStateType, or -1.
};
