#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "packer/problems.h"

// Reads the particle effects of `source`, with the layers that they share from its "layers.json", and writes them to
// `file`. `models` are those that a layer may name.
void PackEffects(const std::filesystem::path& source, const std::set<std::string>& models,
                 const std::filesystem::path& file, Problems& problems);
