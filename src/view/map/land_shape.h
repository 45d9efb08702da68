#pragma once

#include "engine/math/vector.h"
#include "sim/map/map_model.h"
#include "view/map/known_land.h"

// The visible shape of the land, with hills and smooth shores.
// A corner has the index of the tile to its upper right.
class LandShape {
public:
    static constexpr float WaterHeight = 0.8f;

    LandShape(const MapGrid& grid, const MapModel& land, const KnownLand& known)
        : _grid(grid), _heights(land.Data().height_list), _known(known) {}

    bool IsWater(TileIndex tile) const { return _grid.GetTerrainByIndex(tile) == TileType::WATER; }
    bool IsWoods(TileIndex tile) const { return _grid.GetTerrainByIndex(tile) == TileType::TREE; }

    Vector3 Corner(TileIndex corner) const;
    Vector3 Normal(TileIndex corner) const;

    // The height of the land in the middle of a tile.
    float HeightAt(TileIndex tile) const;

    bool IsInWoods(TileIndex corner) const;  // All tiles around it are woods.
    bool IsShore(TileIndex corner) const;
    bool IsCape(TileIndex corner) const;  // Three of the tiles around it are water.

    // The unit vector from a corner of the shore to the water.
    Vector3 TowardsWater(TileIndex corner) const;

private:
    Vector2 Smoothed(TileIndex corner, int passes) const;
    float Height(TileIndex corner) const;

    const MapGrid& _grid;
    const TileMap<float>& _heights;
    const KnownLand& _known;
};
