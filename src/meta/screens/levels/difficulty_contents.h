#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "sim/math/fix.h"
#include "view/ui/widgets/nodes/icon_node.h"

// Contents of the pages about a difficulty.

// The building health that a difficulty adds, as text. Empty if the change is at most one percent.
std::string BuildingHealthBonus(Scope& scope, Fix buildingHealthMult);

// The groups of these enemies, each once, in the order of `enemyIds`.
std::vector<std::string> EnemyGroupsOf(Scope& scope, const std::vector<int>& enemyIds);

void AddIconNode(Object& holder, IconNode node);
