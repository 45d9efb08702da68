#pragma once

#include <string_view>

#include "sim/math/vectord.h"

class Scope;

// For developers: enemies outside the schedule. They don't appear in a match with other players.
namespace EnemyTrials {

void TestGenerateEnemy(Scope& match);  // A wave of 500 enemies, before buffs.
void TestGenerateEnemyAt(Scope& match, TileIndex start, int count, int enemyId);
void TestGenerateMonoEnemyAt(Scope& match, TileIndex cell, std::string_view key, int bossId);
void TestSpawnRinger(Scope& match);  // Shows a bell ringer, even in a match with other players.

}  // namespace EnemyTrials
