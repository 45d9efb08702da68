#pragma once

#include "sim/script/script_line.h"

class Configurator;

// Script words for the town's progress. content/scripts/README.md describes their arguments.
namespace ProgressWords {

void LevelUp(Match& match);
ScriptAction Choose(ScriptLine& line, const Configurator& tables);
ScriptAction Research(ScriptLine& line, const Configurator& tables);

Fix Level(const Match& match);
Fix Exp(const Match& match);

}  // namespace ProgressWords
