#include "sim/map/map_items_model.h"

namespace {

// With more, a tick would take minutes.
constexpr size_t MostVisions = 1000;
constexpr int FarthestVision = 100;

bool AreSound(const std::vector<BuildingVision>& visions) {
    const auto isFar = [](const BuildingVision& vision) { return vision.radius < 0 || vision.radius > FarthestVision; };
    return visions.size() <= MostVisions && std::ranges::none_of(visions, isFar);
}

}  // namespace

MapItemsModel::MapItemsModel(Scope& match, const MapModel& land)
    : ModelBasic(match, "nav.json", "land_model"), _grid(match.Need<MapGrid>()) {
    const int width = _grid.Width();
    if (!AreSound(_dao.visions)) throw JsonError("nav.json: the buildings see too far");
    auto& [labor, soldier] = _grid.weights;
    if (IsRestored() != land.IsRestored()) throw JsonError("the save holds only half of the land");
    if (IsRestored()) {
        labor = std::move(_dao.labor_nav_weight_list);
        soldier = std::move(_dao.soldier_nav_weight_list);
        _grid.state = std::move(_dao.tile_unlock_list);
        if (labor.Width() != width || soldier.Width() != width || _grid.state.Width() != width)
            throw JsonError("nav.json: the land is of another size");
    } else {
        labor = soldier = TileMap<int16_t>(width);
        _grid.state = TileMap<TileState>(width);
        ForEachTile(width, [&](TileIndex tile) {
            const TerrainConfig& terrain = land.GetTerrainInfo(_grid.terrain[tile]);
            labor[tile] = int16_t(terrain.labor_weight);
            soldier[tile] = int16_t(terrain.soldier_weight);
        });
        for (const int place : land.GetPredefinedUnlockList()) {
            if (size_t(place) < _grid.state.Values().size()) _grid.state.Values()[size_t(place)] = TileState::Unlocked;
        }
        _dao.tile_unlock_count = int(std::ranges::count(_grid.state.Values(), TileState::Unlocked));
    }

    for (TileMap<int16_t>& weights : _grid.weights) {
        for (int16_t& weight : weights.Values()) weight = weight < DefaultWeight ? BlockedWeight : weight;
    }

    _grid.willUnlock = TileMap<uint8_t>(width);
    for (PackSearchPoints& pack : _dao.search_tile_packs) {
        std::erase_if(pack.points, [&](TileIndex tile) { return !_grid.CanUnlock(tile); });
        for (const TileIndex tile : pack.points) _grid.willUnlock[tile] = true;
    }
    std::erase_if(_dao.search_tile_packs, [](const PackSearchPoints& pack) { return pack.points.empty(); });
}

void MapItemsModel::OnSyncSave() {
    _dao.labor_nav_weight_list = _grid.weights[size_t(NavMap::Labor)];
    _dao.soldier_nav_weight_list = _grid.weights[size_t(NavMap::Soldier)];
    _dao.tile_unlock_list = _grid.state;
    ModelBasic::OnSyncSave();
}
