#pragma once

#include <string>

struct ResourceKeyPair;
class Scope;

// So much of a gift as finds room: "60", or "20 store full", with the warning in red.
std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift);
