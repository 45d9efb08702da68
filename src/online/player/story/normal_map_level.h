#pragma once

#include "engine/base/scope.h"

// Starts a new run: the first wins have preset maps, later runs a random one. The map, its generator and the leader
// buffs depend on the LoadingManager's seed for this difficulty and level. The highest unlocked difficulty adds more
// leader buffs. Throws AbsentError without starting anything if the tables have no map.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
