#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;

// Turns each file of content/towns into a saved state in which a match can begin.
void PackPreparedTowns(const std::filesystem::path& source, const std::filesystem::path& target,
                       const Configurator& tables, Problems& problems);
