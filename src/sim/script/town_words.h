#pragma once

#include "sim/script/script_words.h"

// What a player does in his town. Places are counted from his headquarters, and buildings are named by their keys: the
// eldest that the word fits is meant.
namespace TownWords {

void Build(ScriptLine& line);       // KEY [X Y]: near there; without a place where it brings most.
void Wall(ScriptLine& line);        // KEY X Y X Y: in a straight line, wherever one can stand.
void Upgrade(ScriptLine& line);     // KEY
void UpgradeAll(ScriptLine& line);  // KEY: with those like it beside it, as far as he can pay.
void Repair(ScriptLine& line);      // KEY
void Remove(ScriptLine& line);      // KEY
void Explore(ScriptLine& line);     // The nearest fog that a way leads into.
void Hit(ScriptLine& line);         // KEY DAMAGE: what an enemy would do.

// What he can look at.
Fix CountBuildings(ScriptLine& line);  // KEY: those that work; "all": all of them; "ruined": the ruins.
Fix Stock(ScriptLine& line);           // RESOURCE
Fix Production(ScriptLine& line);      // RESOURCE: in a day.
Fix CountUnlockedTiles(ScriptLine& line);

// Without it nobody takes the blows of Hit.
void HandleHits(Match& match);

// One line with all that the local player has.
std::string Ledger(const Match& match);

}  // namespace TownWords
