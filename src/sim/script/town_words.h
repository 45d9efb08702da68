#pragma once

#include <string>

#include "sim/math/vectord.h"
#include "sim/script/script_line.h"

class Configurator;

// Script words for the town. content/scripts/README.md describes their arguments.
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

// Reads the key of a wall.
std::string ReadWall(ScriptLine& line, const Configurator& tables);
// Builds a wall from one tile to the other. Unlike in scripts, the tiles are not relative to the headquarters.
void BuildWall(Match& match, const std::string& key, TileIndex from, TileIndex to);

// To be called once per match. Otherwise, Hit does no damage.
void HandleHits(Match& match);

std::string Ledger(const Match& match);

}  // namespace TownWords
