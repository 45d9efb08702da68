#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"

// Changes the local player's stock: a soldier finds ink, say.
struct MODIFY_RESOURCE : EventWith<const std::vector<ResourceKeyPair>> {};
