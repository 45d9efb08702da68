#pragma once

#include <filesystem>

// The loudness that each sound is brought to, in decibels.
inline constexpr float EffectLoudness = -22;  // Of the loudest moment.
inline constexpr float LoopLoudness = -26;    // On average.

// Renders FOLDER.sounds and FOLDER/KEY.score from `sources` to Sfx/FOLDER/KEY.wav in `data`, and lists them in the
// index there. On a mistake it throws std::runtime_error and changes nothing.
void PackSounds(const std::filesystem::path& sources, const std::filesystem::path& soundFont,
                const std::filesystem::path& data);
