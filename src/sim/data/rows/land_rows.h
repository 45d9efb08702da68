#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/record/record.h"
#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

struct TerrainConfig {
    TileType terrain = TileType::LAND;
    int labor_weight = 1, soldier_weight = 1;  // The cost of a step onto it. 1: free ground. -1: blocked.
    int enemy_weight = 1;                      // 1: enemies can walk on it.
    int pri = 0;                               // Where layers overlap, the terrain with the highest `pri` wins.
    Color color;                               // The colour in development tools.

    static constexpr std::string_view Table = "terrain_config";
    static constexpr bool Local = true;
    RECORD(TerrainConfig, terrain, labor_weight, soldier_weight, enemy_weight, pri, color)
};

// Noise for the terrain or the soil, from 0 to 1 before `centrality` changes it. Its cells are 2 x 2 tiles.
struct NoiseConfig {
    Fix noiseScale = 20;          // The approximate distance between two hills, in cells.
    int octaves = 1;              // Each octave adds smaller hills.
    Fix persistence = Fix::Half;  // The height of an octave, relative to the previous one.
    Fix lacunarity = 2;           // How many times finer an octave is than the previous one.
    bool centralize = false;
    Fix centrality;  // Positive: higher noise in the middle. Negative: higher noise at the rim.
    RECORD(NoiseConfig, noiseScale, octaves, persistence, lacunarity, centralize, centrality)
};

struct TerrainRequirements {
    TileType terrain = TileType::LAND;
    Fix height;  // In a LandLayer: the noise limit of this terrain. In `NonNoiseLayers`: its share of the free cells.
    RECORD(TerrainRequirements, terrain, height)
};

struct LandLayer {
    std::string name;
    NoiseConfig noise;
    std::vector<TerrainRequirements> regions;  // Sorted by `height`. The first region that fits counts.
    bool enable = true;
    bool reverse = false;  // If true, `height` is a region's minimum, and the regions are sorted from high to low.
    RECORD(LandLayer, name, noise, regions, enable, reverse)
};

enum class MapShape : int {
    Forest,     // No special shape. Enemies come from all four sides.
    BigX,       // Two wide roads that cross in the middle. Enemies come from the corners.
    OneVsOne0,  // Two equal round islands, one for each player.
};

// A way to generate the land. The defaults make a small meadow.
struct MapGeneratorConfig {
    int id = 0;
    std::string key;
    MapShape shape = MapShape::Forest;
    int seed = 0;         // The seed for the shape, which is the same on all maps of this generator.
    int mapWidth = 20;    // In cells of 2 x 2 tiles, without the margin.
    int extendWidth = 2;  // The width of the margin on each side, in cells.
    int BigXWidth = 1;
    TileType base_terrain = TileType::LAND;      // The terrain of the margin, roads, and paths between lands.
    TileType outside_obstacle = TileType::TREE;  // The terrain around roads and islands.
    std::vector<LandLayer> layers;
    std::vector<TerrainRequirements> NonNoiseLayers;  // Scattered over the cells that the layers left free.
    Vector2d offset;                                  // Shifts all noise. 1 is the distance between two hills.
    NoiseConfig productivity;
    std::vector<Fix> productivity_regions;  // Twice the highest noise for soil productivity 4, 3, 2, 1 and 0.
    // From the edge of a wood inwards, the height of the ground changes by random steps. This is their range.
    Fix TreeDiffMin = Fix(-0.5), TreeDiffMax = Fix(1.5);

    static constexpr std::string_view Table = "map_generator_config";
    static constexpr bool Local = true;
    std::string_view Key() const { return key; }
    RECORD(MapGeneratorConfig, id, key, shape, seed, mapWidth, extendWidth, BigXWidth, base_terrain, outside_obstacle,
           layers, NonNoiseLayers, offset, productivity, productivity_regions, TreeDiffMin, TreeDiffMax)
};
