#pragma once

#include <optional>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// Changes the local player's stock, for example when a soldier finds ink.
struct MODIFY_RESOURCE : EventWith<const std::vector<ResourceKeyPair>> {};

// Gives the local player experience.
struct AddExpArg {
    Fix exp;
    std::optional<TileIndex> building;  // The building that earned it, if any.
};
struct ADD_EXP : EventWith<AddExpArg> {};
