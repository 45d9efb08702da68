#pragma once

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// Raised on the scene's bus when a person enters a building. The building then plays an animation.
struct BuildingInteractedArg {
    TileIndex Value;
};
struct ON_BUILDING_INTERACTED : EventWith<const BuildingInteractedArg> {};
