#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// How many tiles open by themselves at each check, for the buffs of all players together.
struct AutoUnlockTileCountArg {
    int Value = 0;
};
struct GRAB_AUTO_UNLOCK_TILE_COUNT : EventWith<AutoUnlockTileCountArg> {};

// A player sends out an exploration. The keeper of the stock charges `cost`, which is negative; the tiles may hold
// something.
struct ExplorationArg {
    int64_t playerId = 0;
    int cost = 0;
    std::vector<TileIndex> tiles;
};
struct ON_EXPLORATION : EventWith<ExplorationArg> {};

// Cues.

struct TileUnlockedArg {
    TileIndex index;
    float delayRenderTime = 0;  // Seconds until it is shown.
};
struct TILE_UNLOCKED : EventWith<TileUnlockedArg> {};

struct NaturalResourceArg {
    TileIndex index;
};
struct NATURAL_RESOURCE_REMOVED : EventWith<NaturalResourceArg> {};
struct NATURAL_RESOURCE_ADDED : EventWith<NaturalResourceArg> {};
