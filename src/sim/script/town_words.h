#pragma once

#include <string>

#include "sim/math/vectord.h"
#include "sim/script/script_line.h"

class Configurator;

// Script words for the town. content/scripts/README.md describes their arguments. Places are relative to the
// headquarters, and buildings are named by their keys. Upgrade, Improve, Repair, Remove and Hit change the oldest
// building that fits.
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

ScriptValue CountBuildings(ScriptLine& line, const Configurator& tables);
ScriptValue CountOwned(ScriptLine& line, const Configurator& tables);
Fix CountSites(const Match& match);
ScriptValue Stock(ScriptLine& line, const Configurator& tables);
ScriptValue Production(ScriptLine& line, const Configurator& tables);
Fix CountUnlockedTiles(const Match& match);

// For all words that build walls: ReadWall reads the key of a wall, and BuildWall builds it from tile to tile. The
// tiles are absolute.
std::string ReadWall(ScriptLine& line, const Configurator& tables);
void BuildWall(Match& match, const std::string& key, TileIndex from, TileIndex to);

// Makes the damage of Hit work in this match. Without this, Hit does nothing.
void HandleHits(Match& match);

std::string Ledger(const Match& match);

}  // namespace TownWords
