#pragma once

#include "sim/script/script_line.h"

class Configurator;

// How a player meets the waves; content/scripts/README.md tells what each word needs. Distances are tiles from the
// headquarters, along the ways on which the enemies come.
namespace DefenceWords {

ScriptAction Fortify(ScriptLine& line, const Configurator& tables);
ScriptAction Barricade(ScriptLine& line, const Configurator& tables);
ScriptAction Rally(ScriptLine& line, const Configurator& tables);
void Bargain(Match& match);

// What a script can look at of the waves.
ScriptValue CountEnemies(ScriptLine& line, const Configurator& tables);
Fix CountWaves(const Match& match);

}  // namespace DefenceWords
