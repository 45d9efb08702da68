#include "online/player/cards/card_presets.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

std::string UserItemParser::ToUserCardPresetString(const CardPreset& preset) {
    return fmt::format("{}", fmt::join(preset, ","));
}

std::string UserItemParser::ToUserCardPresetString(const std::vector<CardPreset>& presets) {
    std::string text;
    for (const CardPreset& preset : presets) text += (text.empty() ? "" : "-") + ToUserCardPresetString(preset);
    return text;
}

std::optional<UserItemParser::CardPreset> UserItemParser::ToUserCardPreset(std::string_view text) {
    CardPreset preset;
    if (text.empty()) return preset;
    for (const std::string_view part : Miscs::Split(text, ',')) {
        if (!TypeParse::TryParse(part, preset.emplace_back())) return std::nullopt;
    }
    return preset;
}

std::optional<std::vector<UserItemParser::CardPreset>> UserItemParser::ToUserCardPresetList(std::string_view text) {
    std::vector<CardPreset> presets;
    if (text.empty()) return presets;
    for (const std::string_view part : Miscs::Split(text, '-')) {
        std::optional<CardPreset> preset = part.empty() ? std::nullopt : ToUserCardPreset(part);
        if (!preset) return std::nullopt;
        presets.push_back(std::move(*preset));
    }
    return presets;
}
