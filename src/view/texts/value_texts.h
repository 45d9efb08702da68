#pragma once

#include <string>
#include <string_view>

#include "engine/text/strings.h"
#include "sim/math/fix.h"

class Localization;

// Texts for numbers and names.
namespace Miscs {

// The old value, an arrow, and the new value in the colour for better or worse. Equal values are shown only once. The
// overloads with a `format` pass it to NumberText.
std::string SetCompareFormat(int value, int compareValue, bool isGreaterBetter);
std::string SetCompareFormat(float value, float compareValue, bool isGreaterBetter);
std::string SetCompareFormat(double value, double compareValue, bool isGreaterBetter);
std::string SetCompareFormat(Fix value, Fix compareValue, bool isGreaterBetter);
std::string SetCompareFormat(float value, float compareValue, std::string_view format, bool isGreaterBetter);
std::string SetCompareFormat(Fix value, Fix compareValue, std::string_view format, bool isGreaterBetter);

// The old text, an arrow, and the new text in the colour for better ("Positive") or worse ("Negative").
std::string SetComparePositiveFormat(std::string_view value, std::string_view compareValue);
std::string SetCompareNegativeFormat(std::string_view value, std::string_view compareValue);

// "12.5%" for 0.125.
std::string ToPercentageStringValue(float value);
std::string ToPercentageStringValue(Fix value);

// "+3" or "-3", in the chosen language.
std::string ToAddString(const Localization& texts, float value);
std::string ToAddString(const Localization& texts, Fix value);

LimitedText LimitUserNameLength(std::string_view name);

}  // namespace Miscs
