#pragma once

#include <string>

class Scope;
struct ResourceShortage;

// Empty if no resource is lacking. Otherwise names the first one, or says to wait until the ruined hall is rebuilt.
std::string ShortageText(const Scope& scope, const ResourceShortage& shortage);
