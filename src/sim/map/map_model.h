#pragma once

#include <array>
#include <optional>
#include <span>
#include <string_view>

#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/data/building_rows.h"
#include "sim/map/terrain_table.h"
#include "sim/save/model_basic.h"

// The sizes of the large trees: the parameter TREE_REPLACEMENT_CONFIG.
struct TreeReplacementConfig {
    int Width = 0, Height = 0;  // At most 3 tiles each.
    int VariantsCount = 0;
};
std::vector<TreeReplacementConfig> ReadTreeReplacementConfigs(std::string_view parameter);

// One tile of a large tree that stands in the place of several small ones. Its ConfigId is the place of its size in
// TREE_REPLACEMENT_CONFIG.
using TreeReplacementTile = MapPredefine::TreeReplacementTile;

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

// What the land of a match is made of: match.Need<MapModel>(). It comes from the run's save, was drawn by hand for the
// map, or follows from the match's seed. Questions about single tiles go to the MapGrid, which it fills.
class MapModel : public ModelBasic<MapModelDao> {
public:
    explicit MapModel(Scope& match);

    using ModelBasic::IsRestored;

    // Places of the tiles that are open when a match begins.
    const std::vector<int>& GetPredefinedUnlockList() const { return _predefinedUnlocks; }

    // One for each player with a town of his own.
    const std::vector<TileIndex>& GetHeadquarterIndices() const { return _dao.headquarter_indices; }

    // The enemies of a day come from one group of tiles.
    const std::vector<std::vector<TileIndex>>& GetEnemyBornIndices() const { return _spawnGroups; }
    int GetEnemyBornIndexByDayCount(int dayCount) const;
    const std::vector<TileIndex>& GetEnemyBornIndicesListByDayCount(int dayCount) const;
    std::optional<TileIndex> GetFirstEnemyBornIndex(int dayCount) const;

    const TerrainConfig& GetTerrainInfo(TileType type) const { return _terrains[type]; }

    // The natural resource of a tile, if any, and what the square of that width around a tile holds.
    const NrResourceConfig* GetNrConfigByIndex(TileIndex tile) const;
    int GetLandNrResourceCount(TileIndex index, int width, std::string_view resourceKey) const;
    int GetLandProductivityTotal(TileIndex index, int width) const;

    // Leaves plain land behind, which is as easy or hard to walk on as before.
    void RemoveNrResourceByIndex(TileIndex tile);

    // Whether an explorer finds something there.
    bool IsTileHaveExploreEvent(TileIndex tile) const;

    // All tiles of the large tree that stands there; none elsewhere.
    std::span<const TreeReplacementTile> GetTileReplacementGroup(TileIndex tile) const;

private:
    void MakeMap(const Configurator& tables, const MatchSetup& setup);
    void FillGrid();

    MapGrid& _grid;
    Cues& _cues;
    TerrainTable _terrains;
    std::array<const NrResourceConfig*, TerrainTable::Size> _resources = {};  // By terrain.
    std::vector<int> _predefinedUnlocks;
    std::vector<std::vector<TileIndex>> _spawnGroups;
    TileMap<int> _largeTrees;  // Places in tree_replacement_tile_list, counted from 1.
};
