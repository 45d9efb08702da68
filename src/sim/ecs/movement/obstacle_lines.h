#pragma once

#include <span>

#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/movement/rvo_math.h"

// Adds the lines that keep an agent out of the blocked tiles around it, the nearest first.
void AddObstacleLines(const Agent& agent, std::span<const TileIndex> blockedTiles, RVOMath::Lines& lines);
