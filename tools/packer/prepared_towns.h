#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;

// Turns each file of content/towns, a land and what stands on it, into the state in which a match begins that names it:
// "Guide/NAME.json". content/README.md shows the form.
void PackPreparedTowns(const std::filesystem::path& source, const std::filesystem::path& target,
                       const Configurator& tables, Problems& problems);
