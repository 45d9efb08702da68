#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Scope;

// For example "For more room: Cart Shed · Council Hall". Can be empty.
std::string DescribeMoreRoom(const Scope& scene, std::string_view resource);

// If the stores are too small for a price, says how much they hold. Otherwise empty.
std::string DescribeTooSmallStore(const Scope& scene, const std::vector<ResourceKeyPair>& costs);
