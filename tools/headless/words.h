#pragma once

#include <string>

#include "script.h"

// Runs a word of a script. Throws for a word that is unknown, lacks something or is refused, and for an expectation
// that does not hold.
void RunWord(const std::string& word, ScriptLine& line);
