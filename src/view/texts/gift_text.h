#pragma once

#include <string>
#include <string_view>

struct ResourceKeyPair;
class Scope;

// How much of it the stores have room for.
int GetFittingAmount(const Scope& scene, const ResourceKeyPair& gift);

// So much of a gift as finds room, and what is lost, in red: "+60", "+20 (40 won't fit)" or "no room for 60".
std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift, std::string_view sign = "+",
                         std::string_view gap = " ");
