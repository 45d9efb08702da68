#pragma once

#include <string>

#include "sim/script/script_line.h"

class Configurator;

// Reads a word and its arguments. Throws if the text is invalid. The action throws if the game refuses it, or if an
// expectation is not met.
ScriptAction ReadScriptAction(const std::string& text, const Configurator& tables);
