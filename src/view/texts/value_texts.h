#pragma once

#include <string>
#include <string_view>

#include "engine/text/strings.h"
#include "sim/math/fix.h"

class Localization;

// Numbers as upgrades and buffs show them.
namespace Miscs {

// A value, an arrow and what it becomes, in the colour of better or worse. Only the value where the two are the same.
// A `format` is NumberText's.
std::string SetCompareFormat(int value, int compareValue, bool isGreaterBetter);
std::string SetCompareFormat(float value, float compareValue, bool isGreaterBetter);
std::string SetCompareFormat(double value, double compareValue, bool isGreaterBetter);
std::string SetCompareFormat(Fix value, Fix compareValue, bool isGreaterBetter);
std::string SetCompareFormat(float value, float compareValue, std::string_view format, bool isGreaterBetter);
std::string SetCompareFormat(Fix value, Fix compareValue, std::string_view format, bool isGreaterBetter);

// As SetCompareFormat, for texts of which the caller knows which is better.
std::string SetComparePositiveFormat(std::string_view value, std::string_view compareValue);
std::string SetCompareNegativeFormat(std::string_view value, std::string_view compareValue);

// "12.5%" for 0.125.
std::string ToPercentageStringValue(float value);
std::string ToPercentageStringValue(Fix value);

// "+3" and "-3" in the language's words.
std::string ToAddString(const Localization& texts, float value);
std::string ToAddString(const Localization& texts, Fix value);

LimitedText LimitUserNameLength(std::string_view name);

}  // namespace Miscs
