#pragma once

#include <charconv>
#include <cmath>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

#include "engine/math/vector.h"

// Helpers for numbers. As text, numbers have a decimal point in every language.
namespace Miscs {

inline bool Approximately(float a, float b) { return std::abs(a - b) < 0.001f; }
inline bool Approximately(double a, double b) { return std::abs(a - b) < 0.0001; }
inline bool Approximately(Vector2 a, Vector2 b) { return Approximately(a.x, b.x) && Approximately(a.y, b.y); }
inline bool Approximately(Vector3 a, Vector3 b) {
    return Approximately(a.x, b.x) && Approximately(a.y, b.y) && Approximately(a.z, b.z);
}

// Cuts off all digits after `decimals` places. Clamps values beyond 2^31 / 10^decimals.
float Truncate(float value, unsigned decimals);

// Rounds to `decimals` places. A value halfway between two results is rounded to the even digit.
float Round(float value, int decimals);
double Round(double value, int decimals);

// Whole numbers joined by "|". Any other item throws std::invalid_argument.
std::vector<int> ToIntList(std::string_view text);
std::string ToIntString(const std::vector<int>& list);

}  // namespace Miscs

namespace TypeParse {

// Reads a number. If the text as a whole is not a valid number, returns false and sets `result` to 0.
template <typename T>
bool TryParse(std::string_view text, T& result) {
    result = {};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), result);
    if (error == std::errc() && end == text.data() + text.size()) return true;
    result = {};
    return false;
}
// Accepts any text.
inline bool TryParse(std::string_view text, std::string& result) {
    result = text;
    return true;
}

}  // namespace TypeParse
