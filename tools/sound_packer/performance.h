#pragma once

#include <filesystem>

#include "sound_packer/score.h"
#include "sound_packer/signals.h"

// Plays a score with the instruments of a General MIDI sound font. The result is stereo, and loops without a seam.
// Throws std::runtime_error if the font cannot be read.
Channels Perform(const Score& score, const std::filesystem::path& soundFont);
