#pragma once

#include <string_view>

#include "sim/core/match_setup.h"

// The changed rules for the match of a guide. The rows of maps name guides by these keys. "empty" and unknown names
// mean an ordinary match.
LessonRules RulesOfGuide(std::string_view guide);
