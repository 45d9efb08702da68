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

// The land of a match. For single tiles, use MapGrid.
class MapModel : public ModelBasic<MapModelDao> {
public:
    explicit MapModel(Scope& match);

    using ModelBasic::IsRestored;

    // The tiles that a hand-made map unlocks at the start, as indexes into MapGrid::state.Values().
    const std::vector<int>& GetPredefinedUnlockList() const { return _predefinedUnlocks; }

    // The middle tiles of the headquarters. Several players can share one.
    const std::vector<TileIndex>& GetHeadquarterIndices() const { return _dao.headquarter_indices; }

    // The groups of tiles where enemies appear. `dayCount` is a direction from EnemyGenerateConfig::day_list.
    const std::vector<std::vector<TileIndex>>& GetEnemyBornIndices() const { return _spawnGroups; }
    int GetEnemyBornIndexByDayCount(int dayCount) const;
    const std::vector<TileIndex>& GetEnemyBornIndicesListByDayCount(int dayCount) const;
    std::optional<TileIndex> GetFirstEnemyBornIndex(int dayCount) const;

    const TerrainConfig& GetTerrainInfo(TileType type) const { return _terrains[type]; }

    // The natural resource of a tile, or null.
    const NrResourceConfig* GetNrConfigByIndex(TileIndex tile) const;
    // How many tiles of the square around `index` have the resource.
    int GetLandNrResourceCount(TileIndex index, int width, std::string_view resourceKey) const;
    // The sum of the productivity levels of the tiles in the square around `index`.
    int GetLandProductivityTotal(TileIndex index, int width) const;

    // Turns the tile into plain land. Its walking weights do not change.
    void RemoveNrResourceByIndex(TileIndex tile);

    // For developers: puts a natural resource on the tile.
    void AddNrResourceByIndex(TileIndex tile, TileType resource);

    bool IsTileHaveExploreEvent(TileIndex tile) const;

    // All tiles of the large tree that covers this tile. Empty if there is none.
    std::span<const TreeReplacementTile> GetTileReplacementGroup(TileIndex tile) const;

private:
    void MakeMap(const Configurator& tables, const MatchSetup& setup);
    void FillGrid();
    void ChangeTerrain(TileIndex tile, TileType terrain);

    MapGrid& _grid;
    Cues& _cues;
    TerrainTable _terrains;
    std::array<const NrResourceConfig*, TerrainTable::Size> _resources = {};  // Indexed by TileType.
    std::vector<int> _predefinedUnlocks;
    std::vector<std::vector<TileIndex>> _spawnGroups;
    TileMap<int> _largeTrees;  // An index into tree_replacement_tile_list plus 1, or 0.
};
