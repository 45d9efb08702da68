#pragma once

#include <filesystem>

// In decibels. The game's mixer groups set the balance between the kinds.
inline constexpr float EffectLoudness = -22;  // Of the loudest moment.
inline constexpr float LoopLoudness = -26;    // On average.

// Renders FOLDER.sounds and FOLDER/KEY.score of `sources` into Sfx/FOLDER/KEY.wav of `data`, and lists them in the
// index there. Throws std::runtime_error with what is wrong, and has then changed nothing.
void PackSounds(const std::filesystem::path& sources, const std::filesystem::path& soundFont,
                const std::filesystem::path& data);
