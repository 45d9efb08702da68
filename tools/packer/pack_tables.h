#pragma once

#include <filesystem>

#include "packer/problems.h"
#include "sim/data/tables/config_file.h"

// The texts of the tables, as the game reads them.
struct PackedTables {
    ConfigFile delivered;
    std::vector<ConfigUnit> local;

    // Common.json, and a plain file for each local table.
    void WriteTo(const std::filesystem::path& folder) const;
};

// Reads content/tables. The rules between rows and tables are checked later, on what the game will read.
PackedTables PackTables(const std::filesystem::path& folder, Problems& problems);
