#pragma once

#include <array>
#include <optional>
#include <span>
#include <string_view>

#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/data/rows/building_rows.h"
#include "sim/map/map_model_dao.h"
#include "sim/map/terrain_table.h"
#include "sim/save/model_basic.h"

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

    // For developers: the reverse, which matches do not know.
    void AddNrResourceByIndex(TileIndex tile, TileType resource);

    // Whether an explorer finds something there.
    bool IsTileHaveExploreEvent(TileIndex tile) const;

    // All tiles of the large tree that stands there; empty elsewhere.
    std::span<const TreeReplacementTile> GetTileReplacementGroup(TileIndex tile) const;

private:
    void MakeMap(const Configurator& tables, const MatchSetup& setup);
    void FillGrid();
    void ChangeTerrain(TileIndex tile, TileType terrain);

    MapGrid& _grid;
    Cues& _cues;
    TerrainTable _terrains;
    std::array<const NrResourceConfig*, TerrainTable::Size> _resources = {};  // By terrain.
    std::vector<int> _predefinedUnlocks;
    std::vector<std::vector<TileIndex>> _spawnGroups;
    TileMap<int> _largeTrees;  // Places in tree_replacement_tile_list, counted from 1.
};
