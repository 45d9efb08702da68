#pragma once

#include <array>

#include "sim/map/map_grid.h"

// The directions in which enemies walk. Tiles lead to a headquarters, usually to the nearest one. The first four
// spawn groups have directions of their own, which keep each group in its lane.
class FlowFields {
public:
    FlowFields(const MapGrid& grid, const std::vector<TileIndex>& headquarters,
               const std::vector<std::vector<TileIndex>>& spawnGroups, int seed);

    // A spawn group's direction at a tile, as an index into CollisionDetectHelper::EightDirections, or -1. Groups
    // without a lane share their directions.
    int GetTargetDirection(TileIndex tile, int bornIndex) const { return DirectionsOf(bornIndex).Get(tile, -1); }
    const TileMap<int8_t>& DirectionsOf(int bornIndex) const;

    // Whether no path leads from the tile to a headquarters. False off the map.
    bool IsCutOff(TileIndex tile) const { return _cutOff.Get(tile, false); }

    // The tiles on the path to a headquarters, beginning with `start`. Empty if `start` is off the map or its middle.
    std::vector<TileIndex> GetFlowFieldPathIndex(TileIndex start) const;
    std::vector<Vector3> GetFlowFieldPath(TileIndex start) const;

private:
    std::array<TileMap<int8_t>, 4> _lanes;
    TileMap<int8_t> _toHeadquarters;
    TileMap<uint8_t> _cutOff;
};
