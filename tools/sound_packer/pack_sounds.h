#pragma once

#include <filesystem>

// The loudness that each sound is brought to, in decibels.
inline constexpr float EffectLoudness = -22;  // The loudness of an effect's loudest moment, in decibels.
inline constexpr float LoopLoudness = -26;    // The average loudness of a loop, in decibels.

// Renders the recipes and scores in `sources` to Sfx/FOLDER/KEY.wav in `data`. Deletes all older sounds there.
// If there is a mistake, throws std::runtime_error and changes nothing.
void PackSounds(const std::filesystem::path& sources, const std::filesystem::path& soundFont,
                const std::filesystem::path& data);
