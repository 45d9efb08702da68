#pragma once

#include <filesystem>

#include "sound_packer/score.h"
#include "sound_packer/signals.h"

// Plays a score with the instruments of a General MIDI sound font: in stereo, and as a loop without a seam.
// Throws std::runtime_error when the font cannot be read.
Channels Perform(const Score& score, const std::filesystem::path& soundFont);
