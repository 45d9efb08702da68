#pragma once

#include <span>

#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/movement/rvo_math.h"

// Adds the limits on the agent's velocity that keep it out of the blocked tiles around it.
void AddObstacleLines(const Agent& agent, std::span<const TileIndex> blockedTiles, RVOMath::Lines& lines);
