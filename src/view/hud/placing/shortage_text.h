#pragma once

#include <string>

class Scope;
struct ResourceShortage;

// The first resource that the player lacks, and how much of it. While the hall is a ruin, says to wait for the hall
// instead. Empty when nothing is lacking.
std::string ShortageText(const Scope& scope, const ResourceShortage& shortage);
