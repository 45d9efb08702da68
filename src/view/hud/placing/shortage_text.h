#pragma once

#include <string>

class Scope;
struct ResourceShortage;

// The first resource that the player lacks, and how much of it. Empty when nothing is lacking.
std::string ShortageText(const Scope& scope, const ResourceShortage& shortage);
