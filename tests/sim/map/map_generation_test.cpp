#include <fmt/format.h>
#include <gmock/gmock.h>

#include <map>

#include "engine/cipher/cipher.h"
#include "engine/files/folders.h"
#include "sim/data/rows/land_rows.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/map/new_map.h"
#include "sim/match/test_match.h"
#include "sim/math/collision_detect_helper.h"

namespace map_generation_test {

using testing::ElementsAre;

// A generator for each MapShape. The maps do not depend on the game's content.
Configurator MakeTables() {
    Configurator tables;
    tables.Set<TerrainConfig>({{.terrain = TileType::TREE, .soldier_weight = -1, .enemy_weight = 0, .pri = 1},
                               {.terrain = TileType::WATER, .soldier_weight = -1, .enemy_weight = 0, .pri = 2}});
    MapGeneratorConfig generator{.mapWidth = 60, .extendWidth = 6, .BigXWidth = 3};
    generator.layers = {{"lakes", {.noiseScale = 12, .octaves = 3}, {{TileType::WATER, Fix(0.3)}, {TileType::LAND, 1}}},
                        {"woods", {.noiseScale = 9, .octaves = 2}, {{TileType::LAND, Fix(0.6)}, {TileType::TREE, 1}}}};
    generator.NonNoiseLayers = {{TileType::STONE_RES, Fix(0.01)}};
    generator.productivity = {.noiseScale = 10, .octaves = 2};
    generator.productivity_regions = {Fix(0.6), Fix(0.9), Fix(1.2), Fix(1.5), 2};
    std::vector<MapGeneratorConfig> generators;
    Parameters parameters{.TREE_REPLACEMENT_CONFIG = "2x2x3|2x2x0|3x2x2|3x3x2"};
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

TEST(MapGeneration, MakesTheSameLandInEveryBuild) {
    const Configurator tables = MakeTables();
    const auto digest = [&](int generator, int seed) {
        std::string hex;
        for (const char byte : Md5(WriteJson(MakeNewMap(tables, generator, seed))).substr(0, 4))
            hex += fmt::format("{:02x}", uint8_t(byte));
        return hex;
    };
    EXPECT_THAT((std::vector{digest(0, 1), digest(0, 999999), digest(1, 1), digest(2, 1)}),
                ElementsAre("33ca9de2", "fb79967e", "67fc9c15", "fb014c04"));
}

TEST(MapGeneration, LayersCanBeSwitchedOffReversedAndMoved) {
    const auto land = [](const std::function<void(MapGeneratorConfig&)>& change) {
        Configurator tables = MakeTables();
        tables.Change<MapGeneratorConfig>(change);
        return MakeNewMap(tables, 0, 1).terrain_list.Values();
    };
    const auto plain = land([](MapGeneratorConfig&) {});
    const auto withIdleLayer = land([](MapGeneratorConfig& generator) {
        const LandLayer flood{.regions = {{TileType::WATER, 1}}, .enable = false};
        generator.layers.insert(generator.layers.begin(), flood);
    });
    const auto withWoodsFromAbove = land([](MapGeneratorConfig& generator) {
        generator.layers[1].reverse = true;
        generator.layers[1].regions = {{TileType::TREE, Fix(0.6)}};
    });
    EXPECT_TRUE(withIdleLayer == plain) << "it takes no seed either";
    EXPECT_TRUE(withWoodsFromAbove == plain);
    EXPECT_FALSE(land([](MapGeneratorConfig& generator) { generator.offset = Vector2d::Up; }) == plain);
}

TEST(MapGeneration, GrowsWoodsFromTheirEdges) {
    const MapModelDao map = MakeNewMap(MakeTables(), 0, 1);
    const auto isTree = [&](TileIndex tile) { return map.terrain_list.Get(tile, TileType::LAND) == TileType::TREE; };
    float highest = 0;
    ForEachTile(map.map_width, [&](TileIndex tile) {
        const auto hasTree = [&](TileIndex offset) { return isTree(tile + offset); };
        const bool isInside = isTree(tile) && std::ranges::all_of(MapAlgorithms::NeighborOffsetList4, hasTree);
        EXPECT_TRUE(isInside || map.height_list[tile] == 0);
        highest = std::max(highest, map.height_list[tile]);
    });
    EXPECT_GT(highest, 2);
    EXPECT_LE(highest, 5.5f);

    EXPECT_GT(map.tree_replacement_tile_list.size(), 20u);
    TileMap<uint8_t> taken(map.map_width);
    for (const TreeReplacementTile& tree : map.tree_replacement_tile_list) {
        EXPECT_TRUE(isTree(tree.Index));
        EXPECT_FALSE(std::exchange(taken[tree.Index], true));
    }
}

TEST(MapGeneration, GivesEachPlayerOfADuelHisIsland) {
    Configurator tables = MakeTables();
    tables.Change<MapGeneratorConfig>([](MapGeneratorConfig& generator) {
        generator.mapWidth = 80;
        generator.extendWidth = 10;
    });
    const MapModelDao map = MakeNewMap(tables, 2, 1);
    EXPECT_THAT(map.headquarter_indices, ElementsAre(TileIndex{58, 58}, TileIndex{140, 140}));
    EXPECT_EQ(map.map_width, 200);
    EXPECT_EQ(map.extend_width, 20);
}

// The economy depends on this wood and stone: see docs/balance.md.
TEST(MapGeneration, TownsBeginWithWoodAndStoneInSight) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    for (int seed = 0; seed < 30; ++seed) {
        const MapModelDao map = MakeNewMap(tables, 0, seed);
        std::map<TileType, int> seen;
        for (const TileIndex tile : MapAlgorithms::GetNeighborIndexByIndex(map.headquarter_indices[0], true, 12))
            ++seen[map.terrain_list[tile]];
        EXPECT_GE(seen[TileType::TREE], 12) << "seed " << seed;
        EXPECT_GE(seen[TileType::STONE], 6) << "seed " << seed;
        EXPECT_GE(seen[TileType::LAND], 200) << "seed " << seed;
    }
}

// Some buildings cost ember.
TEST(MapGeneration, AnExplorerFindsEmberNearTheTown) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    for (const int generator : {0, 1}) {
        for (int seed = 0; seed < 15; ++seed) {
            const MapModelDao map = MakeNewMap(tables, generator, seed);
            const auto near = MapAlgorithms::GetNeighborIndexByIndex(map.headquarter_indices[0], true, 30);
            const auto isEmber = [&](TileIndex tile) { return map.terrain_list[tile] == TileType::AURA; };
            EXPECT_GE(std::ranges::count_if(near, isEmber), 8) << "generator " << generator << ", seed " << seed;
        }
    }
}

// The number of tiles from which the group's flow field does not lead enemies to a headquarters.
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
            tile = tile + CollisionDetectHelper::GetDirByDirIndex(direction);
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

}  // namespace map_generation_test
