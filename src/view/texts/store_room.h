#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Scope;

// "For more room: Cart Shed · Council Hall", for one resource. Empty when no building would give it more.
std::string DescribeMoreRoom(const Scope& scene, std::string_view resource);

// For a price that no amount of waiting will cover: how much the stores hold at most, and what makes more room. Else
// empty.
std::string DescribeTooSmallStore(const Scope& scene, const std::vector<ResourceKeyPair>& costs);
