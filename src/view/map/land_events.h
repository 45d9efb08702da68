#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "engine/math/color.h"
#include "sim/math/vectord.h"

// Events for the land on the screen, on the scene's bus.

struct IsNightArg {
    bool Value = false;
};
struct GRAB_IS_NIGHT : EventWith<IsNightArg> {};

// Changes to a white light that ignores the time of day.
struct RESET_ALL_LIGHT : EventWithout {};

// Sets the first season's ground colours, by productivity level, to try them out.
struct DebugResetProductivityColorListArg {
    std::vector<Color> list;
};
struct DEBUG_RESET_PRODUCTIVITY_COLOR_LIST : EventWith<const DebugResetProductivityColorListArg> {};
// Restores the ground colours that the game's tables define.
struct MAP_EDITOR_RESET_PRODUCTIVITY_COLOR_LIST : EventWithout {};

// A worker strikes a tree or another natural resource, which then shakes.
struct NaturalResourceInteractedArg {
    TileIndex index;
};
struct ON_NATURAL_RESOURCE_INTERACTED : EventWith<const NaturalResourceInteractedArg> {};
