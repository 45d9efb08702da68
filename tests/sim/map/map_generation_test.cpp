#include <gmock/gmock.h>

#include "sim/core/collision_detect_helper.h"
#include "sim/map/flow_fields.h"
#include "sim/map/new_map.h"
#include "sim/match/test_match.h"

namespace {

using testing::ElementsAre;

// Lakes and woods, in all shapes. Not the game's own lands, which people may change.
Configurator MakeTables() {
    Configurator tables;
    tables.Set<TerrainConfig>({{.terrain = TileType::TREE, .soldier_weight = -1, .enemy_weight = 0, .pri = 1},
                               {.terrain = TileType::WATER, .soldier_weight = -1, .enemy_weight = 0, .pri = 2}});
    MapGeneratorConfig generator{.mapWidth = 60, .extendWidth = 6, .BigXWidth = 3};
    generator.layers = {{"lakes", {.noiseScale = 12, .octaves = 3}, {{TileType::WATER, Fix(0.3)}, {TileType::LAND, 1}}},
                        {"woods", {.noiseScale = 9, .octaves = 2}, {{TileType::LAND, Fix(0.6)}, {TileType::TREE, 1}}}};
    generator.scatter = {{TileType::STONE_RES, Fix(0.01)}};
    generator.productivity = {.noiseScale = 10, .octaves = 2};
    generator.productivity_regions = {Fix(0.6), Fix(0.9), Fix(1.2), Fix(1.5), 2};
    std::vector<MapGeneratorConfig> generators;
    Parameters parameters{.TREE_REPLACEMENT_CONFIG = "2x2x3|3x2x2|3x3x2"};
    for (const MapShape shape : {MapShape::Forest, MapShape::BigX, MapShape::OneVsOne0}) {
        generator.shape = shape;
        generator.key = std::to_string(int(shape));
        generators.push_back(generator);
        parameters.MAP_GENERATOR_KEYS.push_back(generator.key);
    }
    tables.Set(generators);
    tables.Set<Parameters>({parameters});
    return tables;
}

uint64_t Digest(const MapModelDao& map) {
    StateHash hash;
    hash.Shared(WriteJson(map));
    return hash.SharedValue();
}

TEST(MapGeneration, MakesTheSameLandInEveryBuild) {
    const Configurator tables = MakeTables();
    EXPECT_THAT((std::vector{Digest(MakeNewMap(tables, 0, 1)), Digest(MakeNewMap(tables, 1, 1)),
                             Digest(MakeNewMap(tables, 2, 1)), Digest(MakeNewMap(tables, 0, 999999))}),
                ElementsAre(1522797668643284149u, 6610544481303968017u, 9535883015644816236u, 3433618873237643111u));
}

// How many tiles on which an enemy can stand do not lead him to a headquarters.
int CountLost(const Match& match, int group) {
    const auto& grid = match.Need<MapGrid>();
    const auto& flow = match.Need<FlowFields>();
    enum : uint8_t { Unknown, OnTheWay, Home, Lost };
    TileMap<uint8_t> fate(grid.Width(), Unknown);
    for (const TileIndex town : match.Need<MapModel>().GetHeadquarterIndices()) fate[town] = Home;
    int lost = 0;
    ForEachTile(grid.Width(), [&](TileIndex start) {
        if (grid.IsObstacleForEnemy(start)) return;
        std::vector<TileIndex> way;
        TileIndex tile = start;
        while (fate.Get(tile, Lost) == Unknown) {
            fate[tile] = OnTheWay;
            way.push_back(tile);
            const int direction = flow.GetTargetDirection(tile, group);
            if (direction < 0) break;
            tile = tile + CollisionDetectHelper::EightDirections[size_t(direction)];
        }
        const uint8_t end = fate.Get(tile, Lost) == Home ? Home : Lost;
        for (const TileIndex passed : way) fate[passed] = end;
        lost += fate[start] == Lost;
    });
    return lost;
}

TEST(MapGeneration, LeadsEveryEnemyToATown) {
    TestApp app;
    app.Get<Configurator>() = MakeTables();
    for (int shape = 0; shape < 3; ++shape) {
        for (int seed = 0; seed < 10; ++seed) {
            LocalServer server;
            const Match match(app, {.generatorIndex = shape, .seed = seed}, server);
            const int groups = int(match.Need<MapModel>().GetEnemyBornIndices().size());
            EXPECT_EQ(groups, shape == 2 ? 8 : 4);
            for (int group = 0; group <= groups; ++group)
                EXPECT_EQ(CountLost(match, group), 0) << "shape " << shape << ", seed " << seed << ", group " << group;
        }
    }
}

}  // namespace
