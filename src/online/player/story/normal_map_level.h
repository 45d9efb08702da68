#pragma once

#include "engine/base/scope.h"

// Starts a new run. A player with few wins gets a preset map, others a random one. Throws AbsentError without starting
// anything if the tables have no map.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
