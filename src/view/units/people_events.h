#pragma once

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// Somebody enters a building, which answers with a movement. On the scene's bus.
struct BuildingInteractedArg {
    TileIndex Value;
};
struct ON_BUILDING_INTERACTED : EventWith<const BuildingInteractedArg> {};
