#pragma once

#include <optional>
#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

// Changes the local player's stock: a soldier finds ink, say.
struct MODIFY_RESOURCE : EventWith<const std::vector<ResourceKeyPair>> {};

// Gives the local player experience.
struct AddExpArg {
    Fix exp;
    std::optional<TileIndex> building;  // That earned it.
};
struct ADD_EXP : EventWith<AddExpArg> {};
