#include "view/texts/value_texts.h"

#include <cmath>

#include "engine/text/numbers.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"

namespace {

template <typename Number, typename... Format>
std::string CompareNumbers(Number value, Number compareValue, bool isGreaterBetter, Format... format) {
    const std::string before = Miscs::NumberText(value, format...), after = Miscs::NumberText(compareValue, format...);
    if (Miscs::Approximately(value, compareValue)) return before;
    if ((value < compareValue) == isGreaterBetter) return Miscs::SetComparePositiveFormat(before, after);
    return before + Miscs::ToSpriteName("negative_to") + Miscs::SetDecreasedColor(after);
}

}  // namespace

std::string Miscs::SetCompareFormat(int value, int compareValue, bool isGreaterBetter) {
    return CompareNumbers(double(value), double(compareValue), isGreaterBetter);
}

std::string Miscs::SetCompareFormat(float value, float compareValue, bool isGreaterBetter) {
    return CompareNumbers(value, compareValue, isGreaterBetter);
}

std::string Miscs::SetCompareFormat(double value, double compareValue, bool isGreaterBetter) {
    return CompareNumbers(value, compareValue, isGreaterBetter);
}

std::string Miscs::SetCompareFormat(Fix value, Fix compareValue, bool isGreaterBetter) {
    return CompareNumbers(float(value), float(compareValue), isGreaterBetter);
}

std::string Miscs::SetCompareFormat(float value, float compareValue, std::string_view format, bool isGreaterBetter) {
    return CompareNumbers(value, compareValue, isGreaterBetter, format);
}

std::string Miscs::SetCompareFormat(Fix value, Fix compareValue, std::string_view format, bool isGreaterBetter) {
    return CompareNumbers(float(value), float(compareValue), isGreaterBetter, format);
}

std::string Miscs::SetComparePositiveFormat(std::string_view value, std::string_view compareValue) {
    return std::string(value) + ToSpriteName("positive_to") + SetIncreasedColor(compareValue);
}

std::string Miscs::SetCompareNegativeFormat(std::string_view value, std::string_view compareValue) {
    // This sprite's name is spelt "nagetive_to". CompareNumbers uses another one, "negative_to".
    return std::string(value) + ToSpriteName("nagetive_to") + SetDecreasedColor(compareValue);
}

std::string Miscs::ToPercentageStringValue(float value) { return NumberText(value * 100, "0.##") + "%"; }

std::string Miscs::ToPercentageStringValue(Fix value) { return ToPercentageStringValue(float(value)); }

std::string Miscs::ToAddString(const Localization& texts, float value) {
    return texts.GetLocalizedStr(value < 0 ? "value_decrease" : "value_increase", {NumberText(std::abs(value))});
}

std::string Miscs::ToAddString(const Localization& texts, Fix value) {
    return value < Fix::Zero ? texts.GetLocalizedStr("value_decrease", {(-value).ToString()})
                             : texts.GetLocalizedStr("value_increase", {value.ToString()});
}

Miscs::LimitedText Miscs::LimitUserNameLength(std::string_view name) {
    return LimitStringWithinLength(name, Consts::MaxUserNameLength);
}
