#pragma once

#include <string_view>

#include "sim/core/match_setup.h"

// What a guide changes in the rules of its match. The rows of maps name guides by these keys; "empty" or any other
// name is an ordinary match.
LessonRules RulesOfGuide(std::string_view guide);
