#pragma once

#include "engine/base/scope.h"

// Starts a new match, and chooses its map. Throws AbsentError if the tables have no map for it.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
