#pragma once

#include <filesystem>

#include "packer/problems.h"

// Builds the models of `source`, but for those in its folder "pieces", which only others use, and writes them to
// `file`.
void PackModels(const std::filesystem::path& source, const std::filesystem::path& file, Problems& problems);
