#pragma once

#include <memory>
#include <optional>

#include "sim/map/terrain_table.h"

// A generated land, in cells of 2 x 2 tiles.
struct MapInfo {
    TileMap<TileType> Terrains;        // With swapped axes: Terrains[{y, x}] is the ground of cell (x, y).
    TileMap<uint8_t> ProductivityMap;  // Levels from 0 to 4.
    std::vector<std::vector<TileIndex>> EnemyBornList;
    std::vector<TileIndex> HeadquarterIndices;
};

// Makes a land from a seed. Each subclass is a shape of the map.
class BaseMapGenerator {
public:
    BaseMapGenerator(const MapGeneratorConfig& config, const TerrainTable& terrains)
        : _config(config), _terrains(terrains) {}
    virtual ~BaseMapGenerator() = default;

    // Connects all parts of the land by paths. Returns null if the paths get too long, unless `anyWillDo` is true.
    std::optional<MapInfo> GenerateMapWithSeed(int seed, bool anyWillDo = false) const;

protected:
    int InnerWidth() const { return _config.mapWidth < 2 ? 1 : _config.mapWidth; }
    int TotalWidth() const { return InnerWidth() + 2 * _config.extendWidth; }

    // Each subclass overrides some of these functions. `terrain` is the land without its margin.
    virtual std::vector<TileIndex> GetHeadquarterIndices() const { return {{TotalWidth() / 2, TotalWidth() / 2}}; }
    virtual int GetCenterWidthMult() const { return 1; }
    virtual void OnBaseTerrainFinished(TileMap<TileType>& /*terrain*/) const {}
    virtual std::vector<std::vector<TileIndex>> GenerateEnemyBornIndexList() const = 0;
    virtual void OnProductivityMapFinished(TileMap<uint8_t>& /*productivity*/) const {}

    const MapGeneratorConfig& _config;
    const TerrainTable& _terrains;

private:
    TileMap<TileType> GenerateTerrain(int seed) const;
    bool JoinIslands(TileMap<TileType>& terrain) const;
    TileMap<uint8_t> GenerateProductivity(int seed) const;
    TileMap<Fix> GenerateHeights(int width, int seed, const NoiseConfig& noise) const;
};

std::unique_ptr<BaseMapGenerator> MakeMapGenerator(const MapGeneratorConfig& config, const TerrainTable& terrains);
