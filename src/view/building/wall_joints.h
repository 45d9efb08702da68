#pragma once

#include "sim/building/building_model.h"

// The piece of wall that fits its neighbours, and how it is turned.
struct WallPiece {
    int piece = 0;  // 0: alone, 1: an end, 2: straight on, 3: a corner, 4: a fork, 5: a crossing.
    int quarterTurns = 0;

    bool operator==(const WallPiece&) const = default;
};

WallPiece FindWallPiece(const BuildingModel& buildings, const MapGrid& grid, TileIndex wall);
