#pragma once

class Match;
class Scope;

// In a battle, each device stores the commands for its own town on the disk (sim/commands/battle_history.h). They
// restore the town of a player who rejoins.

// Begins to store a battle's commands. Call it before a match in a room starts; for a shared town it does nothing.
void OpenBattleHistory(Match& match);

// Deletes the commands of the last battle, which can then no longer be rejoined. Call it before another battle begins.
void DeleteBattleHistory(const Scope& app);
