#pragma once

#include <memory>
#include <optional>

#include "sim/map/terrain_table.h"

// A land as the generators make it, in cells of 2 x 2 tiles.
struct MapInfo {
    TileMap<TileType> Terrains;        // With the two axes exchanged: the ground of cell (x, y) stands at (y, x).
    TileMap<uint8_t> ProductivityMap;  // 0 to 4.
    std::vector<std::vector<TileIndex>> EnemyBornList;
    std::vector<TileIndex> HeadquarterIndices;
};

// Makes a land from a seed: layers of hills and hollows, each covering some of the last one, then the shape of the map,
// ways to all separate parts, and a margin for the enemies to gather in. Each shape is a generator of its own.
class BaseMapGenerator {
public:
    BaseMapGenerator(const MapGeneratorConfig& config, const TerrainTable& terrains)
        : _config(config), _terrains(terrains) {}
    virtual ~BaseMapGenerator() = default;

    // Nullopt for the rare seed that gives more ways between separate parts than land, unless any land will do.
    std::optional<MapInfo> GenerateMapWithSeed(int seed, bool anyWillDo = false) const;

protected:
    int InnerWidth() const { return _config.mapWidth < 2 ? 1 : _config.mapWidth; }
    int TotalWidth() const { return InnerWidth() + 2 * _config.extendWidth; }

    // What shapes differ in. The terrain comes without the margin, all else with it.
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
