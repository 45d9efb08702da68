#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Scope;

// Names the buildings that would store more of a resource: "For more room: Cart Shed · Council Hall". Can be empty.
std::string DescribeMoreRoom(const Scope& scene, std::string_view resource);

// If the stores are too small for a price: how much they hold, and which buildings give more room. Otherwise empty.
std::string DescribeTooSmallStore(const Scope& scene, const std::vector<ResourceKeyPair>& costs);
