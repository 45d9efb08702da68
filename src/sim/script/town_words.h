#pragma once

#include <string>

#include "sim/math/vectord.h"
#include "sim/script/script_line.h"

class Configurator;

// What a player does in the town; content/README.md tells what each word needs. Places are counted from the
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

// What can be looked at.
ScriptValue CountBuildings(ScriptLine& line, const Configurator& tables);
ScriptValue CountOwned(ScriptLine& line, const Configurator& tables);
Fix CountSites(const Match& match);
ScriptValue Stock(ScriptLine& line, const Configurator& tables);
ScriptValue Production(ScriptLine& line, const Configurator& tables);
Fix CountUnlockedTiles(const Match& match);

// For other words that build walls. These places are tiles of the map.
std::string ReadWall(ScriptLine& line, const Configurator& tables);
void BuildWall(Match& match, const std::string& key, TileIndex from, TileIndex to);

// Without it the blows of Hit do nothing.
void HandleHits(Match& match);

// One line with all that the local player has.
std::string Ledger(const Match& match);

}  // namespace TownWords
