#pragma once

#include <filesystem>

#include "packer/problems.h"

// Writes the two files of texts into `data`: those of the folder "static", which come with the program, and all
// others, which belong to the game's data.
void PackTexts(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);
