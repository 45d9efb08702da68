#include "sim/map/new_map.h"

#include "engine/base/log.h"
#include "engine/containers/ordered_set.h"
#include "sim/map/base_map_generator.h"
#include "sim/map/woods.h"

namespace {

MapGeneratorConfig FindGenerator(const Configurator& tables, int index) {
    const Parameters& parameters = tables.GetParameters();
    const MapGeneratorConfig* generator = tables.Get<MapGeneratorConfig>().Find(parameters.GetMapGeneratorKey(index));
    if (!generator && !parameters.MAP_GENERATOR_KEYS.empty())
        LogError("no map generator {}: the land will be a meadow", index);
    return generator ? *generator : MapGeneratorConfig();
}

// Increases `seed` until it gives a valid land, or gives up and makes the land of LastSeed.
MapInfo GenerateMap(const BaseMapGenerator& generator, int& seed) {
    constexpr int MoreSeeds = 50, LastSeed = 397;
    for (const int last = seed + MoreSeeds;; ++seed) {
        if (auto info = generator.GenerateMapWithSeed(seed)) return *std::move(info);
        if (seed == last) return *generator.GenerateMapWithSeed(LastSeed, true);
    }
}

// Each cell becomes 2 x 2 tiles.
void SpreadCells(const MapInfo& info, MapModelDao& map) {
    ForEachTile(map.map_width, [&](TileIndex tile) {
        map.terrain_list[tile] = info.Terrains[{tile.y / 2, tile.x / 2}];
        map.productivity_list[tile] = info.ProductivityMap[{tile.x / 2, tile.y / 2}];
    });
    for (const TileIndex cell : info.HeadquarterIndices) map.headquarter_indices.push_back(cell + cell);
    for (const auto& group : info.EnemyBornList) {
        for (const TileIndex cell : group) {
            for (const TileIndex corner : {TileIndex{0, 0}, {1, 0}, {0, 1}, {1, 1}})
                map.enemy_born_pos_list.push_back(cell + cell + corner);
        }
        map.enemy_born_delimiters.push_back(int(map.enemy_born_pos_list.size()));
    }
}

// Hides things for explorers on random tiles, but not near the middle row or column.
void HideExploreEvents(MapModelDao& map, SeededRandom& random) {
    constexpr int MostTries = 500, FromCenter = 14;
    const int inner = map.map_width - 2 * map.extend_width, middle = map.map_width / 2;
    const int count = random.Next(inner * inner * 4 / 1000, inner * inner * 8 / 1000);
    OrderedSet<int> tiles;
    for (int tries = 0; tries < MostTries && int(tiles.Count()) < count; ++tries) {
        const int x = map.extend_width + random.Next(0, inner), y = map.extend_width + random.Next(0, inner);
        if (std::abs(x - middle) > FromCenter && std::abs(y - middle) > FromCenter)
            tiles.Add(MapAlgorithms::GetTileIdByIndex({x, y}));
    }
    map.explore_event_tiles.assign(tiles.begin(), tiles.end());
}

}  // namespace

MapModelDao MakeNewMap(const Configurator& tables, int generatorIndex, int seed) {
    const TerrainTable terrains(tables);
    const MapGeneratorConfig config = FindGenerator(tables, generatorIndex);
    MapModelDao map{.seed = seed};
    const MapInfo info = GenerateMap(*MakeMapGenerator(config, terrains), seed);
    map.map_width = 2 * info.Terrains.Width();
    map.extend_width = 2 * config.extendWidth;
    map.terrain_list = TileMap<TileType>(map.map_width);
    map.productivity_list = TileMap<uint8_t>(map.map_width);
    SpreadCells(info, map);

    SeededRandom random(seed);
    Woods woods(map.terrain_list, random);
    woods.Grow(config.TreeDiffMin, config.TreeDiffMax);
    map.tree_replacement_tile_list =
        woods.PlantLargeTrees(ReadTreeReplacementConfigs(tables.GetParameters().TREE_REPLACEMENT_CONFIG));
    map.height_list = woods.Heights();
    HideExploreEvents(map, random);
    return map;
}

MapModelDao TakePredefinedMap(const MapPredefine& predefined, int seed) {
    const int width = std::clamp(predefined.MapWidth, 1, 999);
    MapModelDao map{.terrain_list = {width, predefined.TerrainList},
                    .productivity_list = {width, predefined.ProductivityList},
                    .enemy_born_pos_list = predefined.EnemyBornPosList,
                    .headquarter_indices = predefined.HeadquarterIndices,
                    .enemy_born_delimiters = predefined.EnemyBornDelimiters,
                    .tree_replacement_tile_list = predefined.TreeReplacementTileList,
                    .map_width = width,
                    .extend_width = predefined.ExtendWidth,
                    .eight_dir = predefined.EightDir,
                    .seed = seed};
    if (!predefined.HeightList.empty()) map.height_list = {width, predefined.HeightList};
    std::ranges::stable_sort(map.tree_replacement_tile_list, {}, &TreeReplacementTile::ReplacementId);
    return map;
}
