#pragma once

#include "engine/base/scope.h"

// Starts a new run of the signed-in account: on the map that is set for its first wins, later on a free one. Map,
// generator and leader buffs follow from the seed that the LoadingManager keeps for that difficulty and level.
// `highestDifficulty` is the one that the account has unlocked, and opens further leader buffs.
// Throws AbsentError when the tables have no map for it, and then starts and counts nothing.
void LoadNormalMapLevel(Scope& account, int difficulty, int difficultyLevel, int highestDifficulty);
