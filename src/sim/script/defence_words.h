#pragma once

#include "sim/script/script_line.h"

class Configurator;

// Script words for the defence. content/scripts/README.md describes their arguments.
namespace DefenceWords {

ScriptAction Fortify(ScriptLine& line, const Configurator& tables);
ScriptAction Barricade(ScriptLine& line, const Configurator& tables);
ScriptAction Rally(ScriptLine& line, const Configurator& tables);
void Bargain(Match& match);

ScriptValue CountEnemies(ScriptLine& line, const Configurator& tables);
Fix CountWaves(const Match& match);

}  // namespace DefenceWords
