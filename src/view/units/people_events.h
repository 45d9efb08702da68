#pragma once

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

// On the scene's bus: a citizen enters a building. It answers with a movement.
struct BuildingInteractedArg {
    TileIndex Value;
};
struct ON_BUILDING_INTERACTED : EventWith<const BuildingInteractedArg> {};
