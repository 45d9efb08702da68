#pragma once

#include "sim/script/script_line.h"

class Configurator;

// Script words for the army. content/scripts/README.md describes their arguments. Units are named by their keys.
namespace ArmyWords {

ScriptAction Recruit(ScriptLine& line, const Configurator& tables);

// Unlike Recruit, these change the army directly: the player gets no offer to choose from and pays no fee.
ScriptAction Train(ScriptLine& line, const Configurator& tables);
ScriptAction Unlock(ScriptLine& line, const Configurator& tables);
ScriptAction Promote(ScriptLine& line, const Configurator& tables);

Fix CountSoldiers(const Match& match);

}  // namespace ArmyWords
