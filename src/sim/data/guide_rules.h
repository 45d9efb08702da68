#pragma once

#include <string_view>

#include "sim/core/match_setup.h"

// The changed rules for the match of a guide. The key of the guide is in the map's row. "empty" and unknown keys mean
// an ordinary match.
LessonRules RulesOfGuide(std::string_view guide);
