#pragma once

#include <string_view>
#include <vector>

#include "sim/core/predefined_save.h"
#include "sim/map/tile_map.h"

// A size of large trees: an entry of the parameter TREE_REPLACEMENT_CONFIG.
struct TreeReplacementConfig {
    int Width = 0, Height = 0;  // At most 3 tiles each.
    int VariantsCount = 0;
};
std::vector<TreeReplacementConfig> ReadTreeReplacementConfigs(std::string_view parameter);

// One tile of a large tree. Its ConfigId is an index into the list from ReadTreeReplacementConfigs.
using TreeReplacementTile = MapPredefine::TreeReplacementTile;

// The land as a run saves it.
struct MapModelDao {
    TileMap<TileType> terrain_list;
    TileMap<float> height_list;  // The heights of the hills under the woods.
    TileMap<uint8_t> productivity_list;
    std::vector<TileIndex> enemy_born_pos_list;  // The tiles of all spawn groups, one group after the other.
    std::vector<TileIndex> headquarter_indices;
    std::vector<int> enemy_born_delimiters;  // The end index of each spawn group in enemy_born_pos_list, exclusive.
    std::vector<TreeReplacementTile> tree_replacement_tile_list;
    std::vector<int> explore_event_tiles;  // Tile ids.
    int map_width = 0;
    int extend_width = 0;
    bool eight_dir = false;
    int seed = 0;
    RECORD(MapModelDao, terrain_list, height_list, productivity_list, enemy_born_pos_list, headquarter_indices,
           enemy_born_delimiters, tree_replacement_tile_list, explore_event_tiles, map_width, extend_width, eight_dir,
           seed)
};
