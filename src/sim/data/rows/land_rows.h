#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/record/record.h"
#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

// The tables that the land of a match is made from.

// A kind of ground.
struct TerrainConfig {
    TileType terrain = TileType::LAND;
    int labor_weight = 1, soldier_weight = 1;  // What a step onto it costs; 1: free ground, -1: closed.
    int enemy_weight = 1;                      // 1: enemies walk over it.
    int pri = 0;                               // A later layer covers only ground of a lower one.
    Color color;                               // On drawn maps.

    static constexpr std::string_view Table = "terrain_config";
    static constexpr bool Local = true;
    RECORD(TerrainConfig, terrain, labor_weight, soldier_weight, enemy_weight, pri, color)
};

// Hills and hollows, from 0 to 1. The cells of the land are 2 x 2 tiles.
struct NoiseConfig {
    Fix noiseScale = 20;          // Cells from one hill to the next, about.
    int octaves = 1;              // Each adds smaller hills on top,
    Fix persistence = Fix::Half;  // so many times as high as the last ones
    Fix lacunarity = 2;           // and so many times as many.
    bool centralize = false;
    Fix centrality;  // Above 0 the land rises towards the middle, below 0 towards the rim.
    RECORD(NoiseConfig, noiseScale, octaves, persistence, lacunarity, centralize, centrality)
};

struct TerrainRequirements {
    TileType terrain = TileType::LAND;
    Fix height;  // Where the noise is no higher; in `NonNoiseLayers`, the part of the free cells that it takes.
    RECORD(TerrainRequirements, terrain, height)
};

struct LandLayer {
    std::string name;
    NoiseConfig noise;
    std::vector<TerrainRequirements> regions;  // Rising; the first that fits counts.
    bool enable = true;
    bool reverse = false;  // The regions fall, and each fits where the noise is higher.
    RECORD(LandLayer, name, noise, regions, enable, reverse)
};

enum class MapShape : int {
    Forest,     // As the layers make it; enemies from all four sides.
    BigX,       // Two wide roads that cross in the middle; enemies from the corners.
    OneVsOne0,  // Two round islands, alike for both players.
};

// A way to make the land. As it is here: a small meadow.
struct MapGeneratorConfig {
    int id = 0;
    std::string key;
    MapShape shape = MapShape::Forest;
    int seed = 0;                                // Of the shape, which is the same on all maps of this generator.
    int mapWidth = 20;                           // In cells, without the margin,
    int extendWidth = 2;                         // which is so wide on each side.
    int BigXWidth = 1;                           // Of the roads of a BigX.
    TileType base_terrain = TileType::LAND;      // Of the margin and of the ways between separate lands.
    TileType outside_obstacle = TileType::TREE;  // Around the roads and the islands.
    std::vector<LandLayer> layers;
    std::vector<TerrainRequirements> NonNoiseLayers;  // Scattered over what the layers left free.
    Vector2d offset;                                  // Moves all noise, in hills.
    NoiseConfig productivity;
    std::vector<Fix> productivity_regions;                // Up to which height the land is of level 4, 3 ...
    Fix TreeDiffMin = Fix(-0.5), TreeDiffMax = Fix(1.5);  // How much higher a tree is than the next one outwards.

    static constexpr std::string_view Table = "map_generator_config";
    static constexpr bool Local = true;
    std::string_view Key() const { return key; }
    RECORD(MapGeneratorConfig, id, key, shape, seed, mapWidth, extendWidth, BigXWidth, base_terrain, outside_obstacle,
           layers, NonNoiseLayers, offset, productivity, productivity_regions, TreeDiffMin, TreeDiffMax)
};
