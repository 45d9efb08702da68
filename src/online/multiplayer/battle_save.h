#pragma once

class Match;
class Scope;

// In a battle each device keeps the commands for its own town on the disk (sim/commands/battle_history.h): by them a
// player who rejoins has the same town again.

// For a match in a room, before it starts. Nothing is kept of one that is played together.
void OpenBattleHistory(Match& match);

// Before another battle begins: the last one can no longer be rejoined.
void DeleteBattleHistory(const Scope& app);
