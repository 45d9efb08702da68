#pragma once

#include <string>
#include <string_view>
#include <vector>

// Helpers for plain UTF-8 texts.
namespace Miscs {

// Also true for "empty", which stands for an empty text in tables.
inline bool IsNullOrEmpty(std::string_view text) { return text.empty() || text == "empty"; }

// Keeps empty pieces. The pieces are views of `text`.
std::vector<std::string_view> Split(std::string_view text, char separator);

// Removes white space at both ends, even the Chinese space. The result is a view of `text`.
std::string_view Trim(std::string_view text);

// These only know the letters of ASCII.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// A number as shown to players, without rounding noise: 0.3 for 0.1f * 3.
std::string NumberText(int value);
std::string NumberText(float value);
std::string NumberText(double value);

// Examples of formats: "0.0#" gives one or two decimals, "F2" two, and "N1" one, with commas between thousands.
std::string NumberText(double value, std::string_view format);

struct LimitedText {
    bool wasCut = false;
    std::string text;
    bool operator==(const LimitedText&) const = default;
};

// Cuts a text to `targetLength` Chinese characters; a Latin one counts half. 0 means no limit.
LimitedText LimitStringWithinLength(std::string_view text, int targetLength);

}  // namespace Miscs
