#pragma once

#include "sim/script/script_line.h"

class Configurator;

// Script words for the army. content/scripts/README.md describes their arguments.
namespace ArmyWords {

ScriptAction Recruit(ScriptLine& line, const Configurator& tables);

// Unlike Recruit, these change the army without an offer and without a fee.
ScriptAction Train(ScriptLine& line, const Configurator& tables);
ScriptAction Unlock(ScriptLine& line, const Configurator& tables);
ScriptAction Promote(ScriptLine& line, const Configurator& tables);

Fix CountSoldiers(const Match& match);

}  // namespace ArmyWords
