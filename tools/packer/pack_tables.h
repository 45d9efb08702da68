#pragma once

#include <filesystem>

#include "packer/problems.h"
#include "sim/data/tables/config_file.h"

// The tables as texts, in the game's format.
struct PackedTables {
    ConfigFile delivered;
    std::vector<ConfigUnit> local;

    // Writes the delivered tables into Common.json, and each local table into its own file.
    void WriteTo(const std::filesystem::path& folder) const;
};

// Reads content/tables. Reports wrong columns, cells and ids. Other rules are checked later, on the packed files.
PackedTables PackTables(const std::filesystem::path& folder, Problems& problems);
