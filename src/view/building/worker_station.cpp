#include "view/building/worker_station.h"

#include <algorithm>

#include "sim/map/map_model.h"
#include "sim/match/match_view.h"
#include "view/units/town_places.h"

namespace {

constexpr size_t MaxTiles = 6;

}  // namespace

WorkerStation FindWorkerStation(Scope& scene, const BuildingDao& building) {
    const auto& match = scene.Need<MatchView>();
    const auto& grid = match.Read<MapGrid>();
    const auto& land = match.Read<MapModel>();
    const BuildingProductionConfig& production = building.config->production_config;

    std::vector<TileIndex> tiles = MapAlgorithms::GetItemCoveredIndexByIndex(building.index, production.cover_width);
    std::erase_if(tiles, [&](TileIndex tile) {
        const NrResourceConfig* resource = land.GetNrConfigByIndex(tile);
        return !grid.IsTileUnlocked(tile) || !resource || resource->key != production.nr_catch;
    });
    if (tiles.empty()) return {};

    // At the rim of a wood he is seen.
    const auto isAtRim = [&](TileIndex tile) {
        return std::ranges::any_of(MapAlgorithms::NeighborOffsetList4,
                                   [&](TileIndex offset) { return grid.IsWalkable(tile + offset, NavMap::Labor); });
    };
    Random& random = scene.Get<TownPlaces>().random;
    for (size_t place = tiles.size() - 1; place > 0; --place)
        std::swap(tiles[place], tiles[size_t(random.Int(0, int(place) + 1))]);
    std::ranges::stable_partition(tiles, isAtRim);
    tiles.resize(std::min(tiles.size(), MaxTiles));
    return {production.nr_catch == "nr_aura" ? "labor_worker_nr_stone" : "labor_worker_" + production.nr_catch, tiles};
}
