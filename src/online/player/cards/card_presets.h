#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// These functions convert selections of cards to text and back. The game does not use them yet. "12,7-40,3" contains
// the selections {12, 7} and {40, 3}.
namespace UserItemParser {

using CardPreset = std::vector<int>;  // Item ids.

std::string ToUserCardPresetString(const CardPreset& preset);
std::string ToUserCardPresetString(const std::vector<CardPreset>& presets);

// Nullopt if any part is not a number.
std::optional<CardPreset> ToUserCardPreset(std::string_view text);
std::optional<std::vector<CardPreset>> ToUserCardPresetList(std::string_view text);

}  // namespace UserItemParser
