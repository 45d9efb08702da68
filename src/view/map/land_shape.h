#pragma once

#include "engine/math/vector.h"
#include "sim/map/map_model.h"
#include "view/map/known_land.h"

// How the land lies between the tiles, which the rules know as flat squares: woods grow on hills, and a shore runs
// straight or round where the tiles have steps.
//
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

    // Of the middle of a tile, where things stand.
    float HeightAt(TileIndex tile) const;

    bool IsInWoods(TileIndex corner) const;  // With trees on all sides.
    bool IsShore(TileIndex corner) const;
    bool IsCape(TileIndex corner) const;  // With water on three sides.

    // From a corner of the shore towards the water; its length is 1.
    Vector3 TowardsWater(TileIndex corner) const;

private:
    Vector2 Smoothed(TileIndex corner, int passes) const;
    float Height(TileIndex corner) const;

    const MapGrid& _grid;
    const TileMap<float>& _heights;
    const KnownLand& _known;
};
