#pragma once

#include <string>

#include "sim/script/script_line.h"

class Configurator;

// Reads a word and all that follows it in its line; throws for what makes no sense. The action throws when it is
// refused, and for an expectation that does not hold.
ScriptAction ReadScriptAction(const std::string& text, const Configurator& tables);
