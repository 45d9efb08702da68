#pragma once

#include "engine/event/event_bus.h"
#include "sim/core/vectord.h"

// On the bus of the interface.

// Whoever shows the day and the night answers it.
struct IsNightArg {
    bool Value = false;
};
struct GRAB_IS_NIGHT : EventWith<IsNightArg> {};

// A citizen enters a building, or the player touches it. It answers with a movement.
struct BuildingInteractedArg {
    TileIndex Value;
};
struct ON_BUILDING_INTERACTED : EventWith<const BuildingInteractedArg> {};

// A worker strikes a tree or a rock, which shakes.
struct NaturalResourceInteractedArg {
    TileIndex index;
};
struct ON_NATURAL_RESOURCE_INTERACTED : EventWith<const NaturalResourceInteractedArg> {};
