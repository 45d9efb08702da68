#pragma once

#include <string>

class Scope;
struct ResourceShortage;

// Names the first resource that the player lacks, or says to wait for the hall. Empty when nothing is lacking.
std::string ShortageText(const Scope& scope, const ResourceShortage& shortage);
