#pragma once

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// The player starts a new town: its ruined headquarters is to be rebuilt, and the time begins to pass.
struct INIT_START_GAME : EventWithout {};

// A game day has ended and the stock is settled. A cue.
struct ON_DAY_COUNT_CHANGED : EventWithout {};

// The match is decided: the headquarters has fallen, or the last enemies are beaten.
struct GameOverArg {
    bool win = false;
};
struct SET_GAME_OVER : EventWith<GameOverArg> {};
struct ON_GAME_OVER : EventWith<GameOverArg> {};

// The turns in the life of a building: the match hears of them at once, the screen by a cue of the same type. Each
// comes after the change: one that stands at once is finished before it is added, and a removed one has no record.
struct BuildingArg {
    TileIndex index;
    int configId = 0;
    int64_t playerId = 0;
};
struct ON_ADD_BUILDING : EventWith<BuildingArg> {};
struct ON_BUILDING_DAMAGED : EventWith<BuildingArg> {};    // It is a ruin now.
struct ON_BUILDING_RECOVERED : EventWith<BuildingArg> {};  // It is whole again.
struct ON_REAL_REMOVE_BUILDING : EventWith<BuildingArg> {};

struct OnBuildingFinishArg : BuildingArg {
    bool IsUpgrade = false;
};
struct ON_BUILDING_FINISH : EventWith<OnBuildingFinishArg> {};

// The headquarters is upgraded, or whole again at the level that it had.
struct HeadquarterLevelArg {
    int Value = 0;
};
struct ON_HEADQUARTER_LEVEL_UP : EventWith<HeadquarterLevelArg> {};

// Something has struck a tower, whether or not that hurts it.
struct ON_TOWER_STRUCK : EventWith<TileIndex> {};

// Cues.

struct OnBuildingHurtArg {
    TileIndex index;
    int value = 0;
};
struct ON_BUILDING_HURT : EventWith<OnBuildingHurtArg> {};

// A worker has cleared it away: the tile holds nothing any more.
struct NaturalResourceClearedArg {
    TileIndex index;
    ResourceKeyPair gain;
};
struct ON_NATURAL_RESOURCE_CLEARED : EventWith<NaturalResourceClearedArg> {};

struct RoadChangedArg {
    TileIndex index;  // MapGrid::road tells what is there now.
};
struct ON_ROAD_CHANGED : EventWith<RoadChangedArg> {};
