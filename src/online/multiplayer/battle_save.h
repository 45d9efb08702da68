#pragma once

class Match;
class Scope;

// In a battle, each device stores the commands for its own town, to restore it if the player rejoins
// (sim/commands/battle_history.h).

// Begins to store a battle's commands. Call it before a match in a room starts; for a shared town it does nothing.
void OpenBattleHistory(Match& match);

// Deletes the commands of the last battle. Call it before another battle begins.
void DeleteBattleHistory(const Scope& app);
