#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "engine/math/color.h"
#include "sim/math/vectord.h"

// What others ask and tell the land on the screen, on the scene's bus.

struct IsNightArg {
    bool Value = false;
};
struct GRAB_IS_NIGHT : EventWith<IsNightArg> {};

// From now on a plain white light shines, whatever the hour: for a panel that shows models.
struct RESET_ALL_LIGHT : EventWithout {};

// Tries colours of the ground, by productivity level: the first season takes those of the list. The second event brings
// back those of the tables.
struct DebugResetProductivityColorListArg {
    std::vector<Color> list;
};
struct DEBUG_RESET_PRODUCTIVITY_COLOR_LIST : EventWith<const DebugResetProductivityColorListArg> {};
struct MAP_EDITOR_RESET_PRODUCTIVITY_COLOR_LIST : EventWithout {};

// A worker strikes a tree or a rock, which shakes.
struct NaturalResourceInteractedArg {
    TileIndex index;
};
struct ON_NATURAL_RESOURCE_INTERACTED : EventWith<const NaturalResourceInteractedArg> {};
