#pragma once

#include <array>

#include "sim/map/map_grid.h"

// The directions in which enemies walk to a headquarters. Some spawn groups have their own lane.
class FlowFields {
public:
    FlowFields(const MapGrid& grid, const std::vector<TileIndex>& headquarters,
               const std::vector<std::vector<TileIndex>>& spawnGroups, int seed);

    // A spawn group's direction at a tile: an index into EightDirections, or -1.
    int GetTargetDirection(TileIndex tile, int bornIndex) const { return DirectionsOf(bornIndex).Get(tile, -1); }
    const TileMap<int8_t>& DirectionsOf(int bornIndex) const;

    // Whether no path leads from the tile to a headquarters. False off the map.
    bool IsCutOff(TileIndex tile) const { return _cutOff.Get(tile, false); }

    // The tiles on the path to a headquarters, beginning with `start`.
    std::vector<TileIndex> GetFlowFieldPathIndex(TileIndex start) const;
    std::vector<Vector3> GetFlowFieldPath(TileIndex start) const;

private:
    std::array<TileMap<int8_t>, 4> _lanes;
    TileMap<int8_t> _toHeadquarters;
    TileMap<uint8_t> _cutOff;
};
