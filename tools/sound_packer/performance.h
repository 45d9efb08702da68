#pragma once

#include <filesystem>

#include "sound_packer/score.h"
#include "sound_packer/signals.h"

// Plays a score with the instruments of a General MIDI sound font. The result loops. Throws std::runtime_error.
Channels Perform(const Score& score, const std::filesystem::path& soundFont);
