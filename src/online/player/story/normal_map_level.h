#pragma once

#include "engine/base/scope.h"

// Starts a new run. A player with few wins gets a preset map, others a random one. All draws depend on the
// LoadingManager's seed for this difficulty and level. The highest unlocked difficulty decides which leader buffs can
// be drawn. Throws AbsentError without starting anything if the tables have no map.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
