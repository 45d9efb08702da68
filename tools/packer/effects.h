#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "packer/problems.h"

// Packs the particle effects in `source` into `file`. They may use only the given models.
void PackEffects(const std::filesystem::path& source, const std::set<std::string>& models,
                 const std::filesystem::path& file, Problems& problems);
