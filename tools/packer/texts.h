#pragma once

#include <filesystem>
#include <string_view>

#include "packer/problems.h"

// How often {PH} stands in a text.
int CountPlaceholders(std::string_view text);

// Writes the two files of texts into `data`: those of the folder "static", which come with the program, and all
// others, which belong to the game's data.
void PackTexts(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);
