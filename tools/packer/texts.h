#pragma once

#include <filesystem>
#include <string_view>

#include "packer/problems.h"

// Counts how often {PH} occurs in a text.
int CountPlaceholders(std::string_view text);

// Writes two files: one for the texts of the folder "static", and one for all others.
void PackTexts(const std::filesystem::path& source, const std::filesystem::path& data, Problems& problems);
