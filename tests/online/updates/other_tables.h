#pragma once

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/files/folders.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/config_file.h"
#include "sim/data/tables/configurator.h"

// WriteOtherTables writes the shipped tables, but with another health for the hall. HealthOfHall shows which tables are
// loaded.

inline int HealthOfHall(const Configurator& tables) { return tables.Get<BuildingConfig>().At(0)->health_max; }

inline void WriteOtherTables(const std::filesystem::path& file, int healthOfHall) {
    ConfigFile tables = ReadConfigFile(PackedDataFolder() / "Common.json");
    const auto unit = std::ranges::find(tables.config_list, BuildingConfig::Table, &ConfigUnit::config_key);
    const std::string usual = R"("health_max":600)";
    const size_t place = unit->content.find(usual);
    if (place == std::string::npos) throw std::logic_error("the hall has another health");
    unit->content.replace(place, usual.size(), R"("health_max":)" + std::to_string(healthOfHall));
    WriteConfigFile(file, std::move(tables));
}
