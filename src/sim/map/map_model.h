#pragma once

#include <array>
#include <string_view>

#include "sim/core/model_basic.h"
#include "sim/data/building_rows.h"
#include "sim/data/land_rows.h"
#include "sim/map/map_grid.h"

// One tile of a large tree that stands in the place of several small ones.
struct TreeReplacementTile {
    TileIndex Index;
    float YAngle = 0;       // Degrees.
    int ReplacementId = 0;  // Shared by the tiles of one tree.
    int ConfigId = 0;       // Its entry in TREE_REPLACEMENT_CONFIG.
    RECORD(TreeReplacementTile, Index, YAngle, ReplacementId, ConfigId)
};

struct MapModelDao {
    TileMap<TileType> terrain_list;
    TileMap<float> height_list;  // Of the trees.
    TileMap<uint8_t> productivity_list;
    std::vector<TileIndex> enemy_born_pos_list;  // The spawn groups, one after the other.
    std::vector<TileIndex> headquarter_indices;
    std::vector<int> enemy_born_delimiters;  // Where each group ends.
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

// What the land of a match is made of, by its seed or from the run's save: match.Need<MapModel>(). Questions about
// single tiles go to the MapGrid, which it fills.
class MapModel : public ModelBasic<MapModelDao> {
public:
    explicit MapModel(Scope& match);

    // One for each player who has a town of his own.
    const std::vector<TileIndex>& GetHeadquarterIndices() const { return _dao.headquarter_indices; }

    // The enemies of a day come from one group of tiles.
    int GetEnemyBornIndexByDayCount(int dayCount) const;
    const std::vector<TileIndex>& GetEnemyBornIndicesListByDayCount(int dayCount) const;

    // What lies on the land, and how much of it a building of that width covers.
    const NrResourceConfig* GetNrConfigByIndex(TileIndex tile) const;
    int GetLandNrResourceCount(TileIndex index, int width, std::string_view nrResourceKey) const;
    int GetLandProductivityTotal(TileIndex index, int width) const;

    // Leaves plain land behind.
    void RemoveNrResourceByIndex(TileIndex tile);

    bool IsTileHaveExploreEvent(TileIndex tile) const;

    // All tiles of the large tree that stands there; none for other tiles.
    std::vector<TreeReplacementTile> GetTileReplacementGroup(TileIndex tile) const;
};
