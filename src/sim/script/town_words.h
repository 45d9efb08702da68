#pragma once

#include "sim/script/script_line.h"

class Configurator;

// What a player does in the town; content/README.md tells what each word needs. Places are counted from the
// headquarters, and buildings are named by their keys: the eldest that the word fits is meant.
namespace TownWords {

ScriptAction Build(ScriptLine& line, const Configurator& tables);
ScriptAction Wall(ScriptLine& line, const Configurator& tables);
ScriptAction Upgrade(ScriptLine& line, const Configurator& tables);
ScriptAction UpgradeAll(ScriptLine& line, const Configurator& tables);
ScriptAction Repair(ScriptLine& line, const Configurator& tables);
ScriptAction Remove(ScriptLine& line, const Configurator& tables);
ScriptAction Hit(ScriptLine& line, const Configurator& tables);
void Explore(Match& match);

// What can be looked at.
ScriptValue CountBuildings(ScriptLine& line, const Configurator& tables);
ScriptValue Stock(ScriptLine& line, const Configurator& tables);
ScriptValue Production(ScriptLine& line, const Configurator& tables);
Fix CountUnlockedTiles(const Match& match);

// Without it nobody takes the blows of Hit.
void HandleHits(Match& match);

// One line with all that the local player has.
std::string Ledger(const Match& match);

}  // namespace TownWords
