#pragma once

#include <array>

#include "sim/data/rows/land_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/map_grid.h"

// The TerrainConfig of each terrain type.
class TerrainTable {
public:
    static constexpr size_t Size = size_t(TileType::ENEMY_LAND) + 1;

    explicit TerrainTable(const Configurator& tables) {
        for (size_t type = 0; IsTerrainEdge(TileType(type)); ++type)
            _terrains[type] = {.labor_weight = ObstacleWeight, .soldier_weight = ObstacleWeight, .enemy_weight = 0};
        for (const TerrainConfig& terrain : tables.Get<TerrainConfig>()) _terrains[size_t(terrain.terrain)] = terrain;
    }

    const TerrainConfig& operator[](TileType type) const { return _terrains[size_t(type)]; }

private:
    std::array<TerrainConfig, Size> _terrains;
};
