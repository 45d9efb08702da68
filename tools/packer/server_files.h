#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;

// Copies what the server answers with. Its JSON must be strict, since tests start the server on the sources, and what
// it gives away must be items.
void PackServerFiles(const std::filesystem::path& source, const std::filesystem::path& target,
                     const Configurator& tables, Problems& problems);
