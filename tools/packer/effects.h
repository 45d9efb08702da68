#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "packer/problems.h"

// Reads the particle effects in `source`, and the layers in its "layers.json" that several effects share. Writes them
// to `file`. Layers may use only the given models.
void PackEffects(const std::filesystem::path& source, const std::set<std::string>& models,
                 const std::filesystem::path& file, Problems& problems);
