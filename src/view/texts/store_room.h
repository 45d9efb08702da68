#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Scope;

// Names the buildings that give more room for the resource: "For more room: Cart Shed · Council Hall". Empty if there
// are none.
std::string DescribeMoreRoom(const Scope& scene, std::string_view resource);

// If the stores are too small for a price, says how much they can hold. Otherwise empty.
std::string DescribeTooSmallStore(const Scope& scene, const std::vector<ResourceKeyPair>& costs);
