#include "view/building/worker_station.h"

#include <algorithm>

#include "sim/map/map_model.h"
#include "sim/match/match_view.h"
#include "view/units/town_places.h"

namespace {

constexpr size_t MaxTiles = 6;

}  // namespace

WorkerStations::WorkerStations(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _land(scene.Need<MatchView>().Read<MapModel>()),
      _random(scene.Get<TownPlaces>().random) {}

WorkerStation WorkerStations::Choose(const BuildingDao& building) {
    const BuildingProductionConfig& production = building.config->production_config;

    std::vector<TileIndex> tiles = MapAlgorithms::GetItemCoveredIndexByIndex(building.index, production.cover_width);
    std::erase_if(tiles, [&](TileIndex tile) {
        const NrResourceConfig* resource = _land.GetNrConfigByIndex(tile);
        return !_grid.IsTileUnlocked(tile) || !resource || resource->key != production.nr_catch;
    });
    if (tiles.empty()) return {};

    // Tiles next to free ground come first, because the worker is visible there.
    const auto isAtRim = [&](TileIndex tile) {
        return std::ranges::any_of(MapAlgorithms::NeighborOffsetList4,
                                   [&](TileIndex offset) { return _grid.IsWalkable(tile + offset, NavMap::Labor); });
    };
    for (size_t place = tiles.size() - 1; place > 0; --place)
        std::swap(tiles[place], tiles[size_t(_random.Int(0, int(place) + 1))]);
    std::ranges::stable_partition(tiles, isAtRim);
    tiles.resize(std::min(tiles.size(), MaxTiles));
    return {production.WorkerFigure(), tiles};
}
