#pragma once

#include <string>

#include "sim/script/script_line.h"

class Configurator;

// Throws if the text is invalid. The action throws if the game refuses it.
ScriptAction ReadScriptAction(const std::string& text, const Configurator& tables);
