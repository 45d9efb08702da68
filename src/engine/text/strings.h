#pragma once

#include <string>
#include <string_view>
#include <vector>

// Plain UTF-8 texts.
namespace Miscs {

// Tables write "empty" where they mean no text.
inline bool IsNullOrEmpty(std::string_view text) { return text.empty() || text == "empty"; }

// The pieces between the separators, also the empty ones. They point into `text`.
std::vector<std::string_view> Split(std::string_view text, char separator);

// Without the blanks, tabs and line ends at its ends. It points into `text`.
std::string_view Trim(std::string_view text);

// ToLower, ToUpper and EqualsIgnoringCase know the letters of ASCII only.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// A number as the player reads it, without the last digits that rounding leaves: 0.3 for 0.1f * 3.
std::string NumberText(int value);
std::string NumberText(float value);
std::string NumberText(double value);

// In a format such as "0.0#": a decimal for each "0" behind the point, and one for each "#" unless it is zero.
// "F2" has two decimals, "N1" one, and commas between its thousands.
std::string NumberText(double value, std::string_view format);

struct LimitedText {
    bool wasCut = false;
    std::string text;
    bool operator==(const LimitedText&) const = default;
};

// As much of a text as is no wider than so many Chinese characters; a Latin one is half as wide. It is never cut
// inside a character, and not at all for a length below 1.
LimitedText LimitStringWithinLength(std::string_view text, int targetLength);

}  // namespace Miscs
