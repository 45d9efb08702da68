#pragma once

#include <string>

#include "sim/math/vectord.h"
#include "sim/script/script_line.h"

class Configurator;

// What a player does in the town; content/scripts/README.md tells what each word needs. Places are counted from the
// headquarters, and buildings are named by their keys: the eldest that the word fits is meant.
namespace TownWords {

ScriptAction Build(ScriptLine& line, const Configurator& tables);
ScriptAction Wall(ScriptLine& line, const Configurator& tables);
ScriptAction Upgrade(ScriptLine& line, const Configurator& tables);
ScriptAction Improve(ScriptLine& line, const Configurator& tables);
ScriptAction UpgradeAll(ScriptLine& line, const Configurator& tables);
ScriptAction Repair(ScriptLine& line, const Configurator& tables);
ScriptAction Remove(ScriptLine& line, const Configurator& tables);
ScriptAction Hit(ScriptLine& line, const Configurator& tables);
void Explore(Match& match);

// What a script can look at in the town.
ScriptValue CountBuildings(ScriptLine& line, const Configurator& tables);
ScriptValue CountOwned(ScriptLine& line, const Configurator& tables);
Fix CountSites(const Match& match);
ScriptValue Stock(ScriptLine& line, const Configurator& tables);
ScriptValue Production(ScriptLine& line, const Configurator& tables);
Fix CountUnlockedTiles(const Match& match);

// The wall that a line names, and building it, for other words. These places are tiles of the map.
std::string ReadWall(ScriptLine& line, const Configurator& tables);
void BuildWall(Match& match, const std::string& key, TileIndex from, TileIndex to);

// Lets the blows of Hit strike in this match. Without it they do nothing.
void HandleHits(Match& match);

// One line with all that the local player has.
std::string Ledger(const Match& match);

}  // namespace TownWords
