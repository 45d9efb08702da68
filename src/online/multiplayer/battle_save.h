#pragma once

class Match;
class Scope;

// In a battle each device keeps the commands for its own town on the disk (sim/commands/battle_history.h): by them a
// player who rejoins has the same town again.

// Begins to keep the commands of a match in a room, before it starts. Nothing is kept of one that is played together.
void OpenBattleHistory(Match& match);

// Deletes the commands of the last battle, before another begins: the last one can no longer be rejoined.
void DeleteBattleHistory(const Scope& app);
