#include "sim/map/map_model.h"

#include "sim/map/map_events.h"
#include "sim/map/new_map.h"

namespace {

constexpr size_t MostHalls = 100;

bool IsSound(const MapModelDao& map) {
    const auto fits = [&](const auto& tiles) { return tiles.Width() == map.map_width; };
    const auto isOnMap = [&](TileIndex tile) { return map.terrain_list.Contains(tile); };
    const auto& ends = map.enemy_born_delimiters;
    return map.map_width > 0 && map.map_width < 1000 && map.extend_width >= 0 &&
           map.extend_width <= map.map_width / 2 && map.headquarter_indices.size() <= MostHalls &&
           fits(map.terrain_list) && fits(map.productivity_list) &&
           (fits(map.height_list) || map.height_list.Width() == 0) &&
           std::ranges::max(map.terrain_list.Values()) <= TileType::ENEMY_LAND &&
           std::ranges::all_of(map.headquarter_indices, isOnMap) &&
           std::ranges::all_of(map.enemy_born_pos_list, isOnMap) &&
           std::ranges::all_of(map.tree_replacement_tile_list, isOnMap, &TreeReplacementTile::Index) &&
           std::ranges::is_sorted(map.tree_replacement_tile_list, {}, &TreeReplacementTile::ReplacementId) &&
           std::ranges::is_sorted(ends) &&
           (ends.empty() || (ends.front() >= 0 && ends.back() <= int(map.enemy_born_pos_list.size())));
}

}  // namespace

MapModel::MapModel(Scope& match)
    : ModelBasic(match, "land_tiles.json", "land_model"),
      _grid(match.Need<MapGrid>()),
      _cues(match.Need<Cues>()),
      _terrains(match.Need<Configurator>()) {
    const auto& tables = match.Need<Configurator>();
    if (!IsRestored()) MakeMap(tables, match.Need<MatchSetup>());
    if (!IsSound(_dao)) throw JsonError("the land is damaged");
    if (_dao.headquarter_indices.empty()) _dao.headquarter_indices = {{_dao.map_width / 2, _dao.map_width / 2}};
    if (_dao.height_list.Width() == 0) _dao.height_list = TileMap<float>(_dao.map_width, 1);

    for (const NrResourceConfig& resource : tables.Get<NrResourceConfig>())
        _resources[size_t(resource.terrain)] = &resource;
    for (auto begin = _dao.enemy_born_pos_list.begin(); const int delimiter : _dao.enemy_born_delimiters) {
        const auto end = _dao.enemy_born_pos_list.begin() + delimiter;
        _spawnGroups.emplace_back(std::exchange(begin, end), end);
    }
    _largeTrees = TileMap<int>(_dao.map_width);
    for (int place = 0; const TreeReplacementTile& tree : _dao.tree_replacement_tile_list)
        _largeTrees[tree.Index] = ++place;
    FillGrid();
}

void MapModel::MakeMap(const Configurator& tables, const MatchSetup& setup) {
    const auto& town = setup.predefinedSave;
    if (town && town->MapPredefineData && town->MapUnlockPredefineData) {
        _dao = TakePredefinedMap(*town->MapPredefineData, setup.seed);
        _predefinedUnlocks = town->MapUnlockPredefineData->TileUnlockList;
    } else {
        _dao = MakeNewMap(tables, setup.generatorIndex, setup.seed);
    }
}

void MapModel::FillGrid() {
    _grid.extendWidth = _dao.extend_width;
    _grid.terrain = _dao.terrain_list;
    _grid.productivity = _dao.productivity_list;
    _grid.enemyObstacle = TileMap<uint8_t>(_dao.map_width);
    ForEachTile(_dao.map_width, [&](TileIndex tile) {
        const TileType type = _grid.terrain[tile];
        const bool onRim = !MapAlgorithms::IsInsideMap(tile, _dao.map_width - 1, 0, 0);
        _grid.enemyObstacle[tile] = _terrains[type].enemy_weight != 1 && !(onRim && IsTerrainEdge(type));
    });
    _grid.building = TileMap<int32_t>(_dao.map_width, -1);
    _grid.coverCount = TileMap<uint8_t>(_dao.map_width);
    _grid.road = TileMap<int8_t>(_dao.map_width, -1);
}

int MapModel::GetEnemyBornIndexByDayCount(int dayCount) const {
    return _spawnGroups.empty() ? dayCount : dayCount % int(_spawnGroups.size());
}

const std::vector<TileIndex>& MapModel::GetEnemyBornIndicesListByDayCount(int dayCount) const {
    static const std::vector<TileIndex> none;
    return _spawnGroups.empty() ? none : _spawnGroups[size_t(GetEnemyBornIndexByDayCount(dayCount))];
}

std::optional<TileIndex> MapModel::GetFirstEnemyBornIndex(int dayCount) const {
    const std::vector<TileIndex>& group = GetEnemyBornIndicesListByDayCount(dayCount);
    return group.empty() ? std::nullopt : std::optional(group.front());
}

const NrResourceConfig* MapModel::GetNrConfigByIndex(TileIndex tile) const {
    return _resources[size_t(_grid.GetTerrainByIndex(tile))];
}

int MapModel::GetLandNrResourceCount(TileIndex index, int width, std::string_view resourceKey) const {
    return int(std::ranges::count_if(MapAlgorithms::GetItemCoveredIndexByIndex(index, width), [&](TileIndex tile) {
        const NrResourceConfig* resource = GetNrConfigByIndex(tile);
        return resource && resource->key == resourceKey;
    }));
}

int MapModel::GetLandProductivityTotal(TileIndex index, int width) const {
    int total = 0;
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(index, width))
        total += _grid.GetTileProductivityLevel(tile);
    return total;
}

void MapModel::RemoveNrResourceByIndex(TileIndex tile) {
    if (!_grid.terrain.Contains(tile)) return;
    ChangeTerrain(tile, TileType::LAND);
    _cues.Tell<NATURAL_RESOURCE_REMOVED>({tile});
}

void MapModel::AddNrResourceByIndex(TileIndex tile, TileType resource) {
    if (!_grid.terrain.Contains(tile)) return;
    ChangeTerrain(tile, resource);
    _cues.Tell<NATURAL_RESOURCE_ADDED>({tile});
}

void MapModel::ChangeTerrain(TileIndex tile, TileType terrain) {
    _grid.terrain[tile] = _dao.terrain_list[tile] = terrain;
    _grid.enemyObstacle[tile] = _terrains[terrain].enemy_weight != 1;
    MarkDirtyData();
}

bool MapModel::IsTileHaveExploreEvent(TileIndex tile) const {
    return std::ranges::find(_dao.explore_event_tiles, MapAlgorithms::GetTileIdByIndex(tile)) !=
           _dao.explore_event_tiles.end();
}

std::span<const TreeReplacementTile> MapModel::GetTileReplacementGroup(TileIndex tile) const {
    const int place = _largeTrees.Get(tile, 0);
    if (place == 0) return {};
    const int id = _dao.tree_replacement_tile_list[size_t(place - 1)].ReplacementId;
    return std::ranges::equal_range(_dao.tree_replacement_tile_list, id, {}, &TreeReplacementTile::ReplacementId);
}
