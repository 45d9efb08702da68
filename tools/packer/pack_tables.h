#pragma once

#include <filesystem>

#include "packer/problems.h"
#include "sim/data/tables/config_file.h"

// The tables as texts, in the game's format.
struct PackedTables {
    ConfigFile delivered;
    std::vector<ConfigUnit> local;

    // Writes Common.json, and a plain file for each local table.
    void WriteTo(const std::filesystem::path& folder) const;
};

// Reads content/tables. Rules between rows and tables are checked later, on the packed files.
PackedTables PackTables(const std::filesystem::path& folder, Problems& problems);
