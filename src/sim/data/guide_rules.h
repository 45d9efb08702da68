#pragma once

#include <string_view>

#include "sim/core/match_setup.h"

// Returns how a guide changes the rules of its match. "empty" and unknown keys change nothing.
LessonRules RulesOfGuide(std::string_view guide);
