#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;

// Turns each file of content/towns into a saved state, "Guide/NAME.json", in which a match can begin. content/README.md
// describes the files.
void PackPreparedTowns(const std::filesystem::path& source, const std::filesystem::path& target,
                       const Configurator& tables, Problems& problems);
