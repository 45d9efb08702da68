#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// Asks how many tiles unlock by themselves after each AUTO_UNLOCK_TILE_INTERVAL.
struct AutoUnlockTileCountArg {
    int Value = 0;
};
struct GRAB_AUTO_UNLOCK_TILE_COUNT : EventWith<AutoUnlockTileCountArg> {};

// A player starts an exploration.
struct ExplorationArg {
    int64_t playerId = 0;
    int cost = 0;  // The price in ink, with a minus sign.
    std::vector<TileIndex> tiles;
};
struct ON_EXPLORATION : EventWith<ExplorationArg> {};

// The events below are only cues for the screen.

struct TileUnlockedArg {
    TileIndex index;
    float delayRenderTime = 0;  // Seconds until the screen shows it.
};
struct TILE_UNLOCKED : EventWith<TileUnlockedArg> {};

struct NaturalResourceArg {
    TileIndex index;
};
struct NATURAL_RESOURCE_REMOVED : EventWith<NaturalResourceArg> {};
struct NATURAL_RESOURCE_ADDED : EventWith<NaturalResourceArg> {};
