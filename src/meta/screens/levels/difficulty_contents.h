#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object/object.h"
#include "sim/math/fix.h"
#include "view/ui/widgets/nodes/icon_node.h"

// Contents of the pages about a difficulty.

// How much stronger a difficulty makes the buildings; empty when it does not.
std::string BuildingHealthBonus(Scope& scope, Fix buildingHealthMult);

// The groups of these enemies, each once, in the order of the ids.
std::vector<std::string> EnemyGroupsOf(Scope& scope, const std::vector<int>& enemyIds);

void AddIconNode(Object& holder, IconNode node);
