#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The player's selections of cards as text, not used by the game yet. 12,7-40,3 means two selections.
namespace UserItemParser {

using CardPreset = std::vector<int>;  // Item ids.

std::string ToUserCardPresetString(const CardPreset& preset);
std::string ToUserCardPresetString(const std::vector<CardPreset>& presets);

// Nullopt if any part is not a number.
std::optional<CardPreset> ToUserCardPreset(std::string_view text);
std::optional<std::vector<CardPreset>> ToUserCardPresetList(std::string_view text);

}  // namespace UserItemParser
