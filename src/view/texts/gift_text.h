#pragma once

#include <string>
#include <string_view>

struct ResourceKeyPair;
class Scope;

// How much of the gift the town has room for.
int GetFittingAmount(const Scope& scene, const ResourceKeyPair& gift);

// For example "+60", "+20 (40 won't fit)" or "60 won't fit".
std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift, std::string_view sign = "+",
                         std::string_view gap = " ");
