#pragma once

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// The player starts a new town: its ruined headquarters will be rebuilt, and the time begins.
struct INIT_START_GAME : EventWithout {};

// A cue for the screen: a game day has ended, and the stock has changed.
struct ON_DAY_COUNT_CHANGED : EventWithout {};

// When the match is decided, the simulation raises SET_GAME_OVER, and then ON_GAME_OVER for itself and the screen. In
// lessons, ON_GAME_OVER is not raised: the screen receives SET_GAME_OVER instead.
struct GameOverArg {
    bool win = false;
};
struct SET_GAME_OVER : EventWith<GameOverArg> {};
struct ON_GAME_OVER : EventWith<GameOverArg> {};

// Events with this argument are raised after the change: a removed building is already gone.
struct BuildingArg {
    TileIndex index;
    int configId = 0;
    int64_t playerId = 0;
};
struct ON_ADD_BUILDING : EventWith<BuildingArg> {};
struct ON_BUILDING_DAMAGED : EventWith<BuildingArg> {};
struct ON_BUILDING_RECOVERED : EventWith<BuildingArg> {};  // A ruin is whole again.
struct ON_REAL_REMOVE_BUILDING : EventWith<BuildingArg> {};

struct OnBuildingFinishArg : BuildingArg {
    bool IsUpgrade = false;
};
// If a building is finished at once, this event comes before ON_ADD_BUILDING.
struct ON_BUILDING_FINISH : EventWith<OnBuildingFinishArg> {};

// The headquarters was upgraded, or rebuilt at the level that it had.
struct HeadquarterLevelArg {
    int Value = 0;
};
struct ON_HEADQUARTER_LEVEL_UP : EventWith<HeadquarterLevelArg> {};

// A tower was hit, even if the hit does no damage.
struct ON_TOWER_STRUCK : EventWith<TileIndex> {};

// The events below are only cues for the screen.

struct OnBuildingHurtArg {
    TileIndex index;
    int value = 0;
};
struct ON_BUILDING_HURT : EventWith<OnBuildingHurtArg> {};

struct NaturalResourceClearedArg {
    TileIndex index;
    ResourceKeyPair gain;
};
struct ON_NATURAL_RESOURCE_CLEARED : EventWith<NaturalResourceClearedArg> {};

struct RoadChangedArg {
    TileIndex index;  // MapGrid::road already has the tile's new state.
};
struct ON_ROAD_CHANGED : EventWith<RoadChangedArg> {};
