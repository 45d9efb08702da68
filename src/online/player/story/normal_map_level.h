#pragma once

#include "engine/base/scope.h"

// Starts a new run. Throws AbsentError if the tables have no map.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
