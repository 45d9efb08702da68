#pragma once

#include <string_view>

#include "sim/math/vectord.h"

class Scope;

// For developers: enemies outside the schedule. A match with others ignores them, and a recording has only those of
// the command Debug, which brings the first.
namespace EnemyTrials {

void TestGenerateEnemy(Scope& match);  // A wave of 500.
void TestGenerateEnemyAt(Scope& match, TileIndex start, int count, int enemyId);
void TestGenerateMonoEnemyAt(Scope& match, TileIndex cell, std::string_view key, int bossId);
void TestSpawnRinger(Scope& match);

}  // namespace EnemyTrials
