#pragma once

#include "sim/script/script_line.h"

class Configurator;

// What a player does for his army; content/scripts/README.md tells what each word needs. Units are named by their keys.
namespace ArmyWords {

ScriptAction Recruit(ScriptLine& line, const Configurator& tables);

// Without an offer and a fee.
ScriptAction Train(ScriptLine& line, const Configurator& tables);
ScriptAction Unlock(ScriptLine& line, const Configurator& tables);
ScriptAction Promote(ScriptLine& line, const Configurator& tables);

Fix CountSoldiers(const Match& match);

}  // namespace ArmyWords
