#pragma once

#include "engine/base/scope.h"

// Starts a new run of the player: on the map that is set for its first wins, later on a free one. Map,
// generator and leader buffs follow from the seed that the LoadingManager keeps for that difficulty and level.
// The highest difficulty that his account has unlocked opens further leader buffs.
// Throws AbsentError when the tables have no map for it, and then starts and counts nothing.
void LoadNormalMapLevel(Scope& player, int difficulty, int difficultyLevel);
