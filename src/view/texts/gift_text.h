#pragma once

#include <string>

struct ResourceKeyPair;
class Scope;

// So much of a gift as finds room, and what is lost, in red: "60", or "20 (40 won't fit)".
std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift);
