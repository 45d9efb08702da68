#pragma once

#include <array>

#include "sim/map/map_grid.h"

// Leads the enemies, who never search a way: match.Need<FlowFields>(). Each tile has a direction to the nearest
// headquarters, and for each of the first four spawn groups another one, which keeps the group in a lane of its own.
// Made once a match.
class FlowFields {
public:
    FlowFields(const MapGrid& grid, const std::vector<TileIndex>& headquarters,
               const std::vector<std::vector<TileIndex>>& spawnGroups, int seed);

    // Where an enemy of a spawn group goes from a tile: a number for CollisionDetectHelper::GetDirByDirIndex, or -1.
    // Groups without a lane head for the nearest headquarters.
    int GetTargetDirection(TileIndex tile, int bornIndex) const { return DirectionsOf(bornIndex).Get(tile, -1); }
    const TileMap<int8_t>& DirectionsOf(int bornIndex) const;

    // No way leads from there to a headquarters: it is closed to enemies, or shut in. Never off the map.
    bool IsCutOff(TileIndex tile) const { return _cutOff.Get(tile, false); }

    // The tiles on the way to the nearest headquarters, the first included; empty from a tile off the map.
    std::vector<TileIndex> GetFlowFieldPathIndex(TileIndex start) const;
    std::vector<Vector3> GetFlowFieldPath(TileIndex start) const;  // As places on the screen.

private:
    std::array<TileMap<int8_t>, 4> _lanes;
    TileMap<int8_t> _toHeadquarters;
    TileMap<uint8_t> _cutOff;
};
