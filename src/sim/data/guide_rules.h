#pragma once

#include <string_view>

#include "sim/core/match_setup.h"

// The changed rules for the match of a guide. "empty" and unknown keys mean an ordinary match.
LessonRules RulesOfGuide(std::string_view guide);
