#pragma once

#include "sim/script/script_line.h"

class Configurator;

// How a player's town learns; content/scripts/README.md tells what each word needs.
namespace ProgressWords {

void LevelUp(Match& match);
ScriptAction Choose(ScriptLine& line, const Configurator& tables);
ScriptAction Research(ScriptLine& line, const Configurator& tables);

// What a script can look at of the town's progress.
Fix Level(const Match& match);
Fix Exp(const Match& match);

}  // namespace ProgressWords
