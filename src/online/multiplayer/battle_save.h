#pragma once

class Match;
class Scope;

// Each device stores the commands of its own town in a battle, to restore the town after a rejoin.

// Begins to store a battle's commands. Call it before a match in a room starts.
void OpenBattleHistory(Match& match);

// Deletes the commands of the last battle. Call it before another battle begins.
void DeleteBattleHistory(const Scope& app);
