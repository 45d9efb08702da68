/*
 * Picks random finished buildings, and walkable tiles around them, by drawing until something
 * fits. RandomTileNearABuilding starts from RandomBuilding, and each loop gives up after MaxDraws
 * tries, so a town in ruins costs a bounded time.
 */
#include "view/units/town_places.h"

#include "sim/match/match_view.h"

namespace {

constexpr int MaxDraws = 100;
constexpr int Reach = 5;  // Tiles from the middle of a building.

}  // namespace

TownPlaces::TownPlaces(Scope& scene)
    : _buildings(scene.Need<MatchView>().Read<BuildingModel>()),
      _land(scene.Need<MatchView>().Read<MapController>()),
      _grid(scene.Need<MatchView>().Read<MapGrid>()) {}

const BuildingDao* TownPlaces::RandomBuilding(bool onlyWalkable) {
    const auto& buildings = _buildings.GetBuildingList();
    for (int draw = 0; draw < MaxDraws && !buildings.empty(); ++draw) {
        const BuildingDao& building = *buildings[size_t(random.Int(0, int(buildings.size())))];
        const bool stands = building.building_state == BuildingStateType::BUILD_FINISHED && !building.damaged;
        if (stands && (building.config->walkable || !onlyWalkable)) return &building;
    }
    return nullptr;
}

TileIndex TownPlaces::RandomTileNearABuilding(bool onlyWalkable) {
    const BuildingDao* building = RandomBuilding(onlyWalkable);
    // Without a building the loop is skipped, and the map's centre is the answer.
    for (int draw = 0; draw < MaxDraws && building; ++draw) {
        const TileIndex offset = {random.Int(-Reach, Reach + 1), random.Int(-Reach, Reach + 1)};
        // Cuts a disc out of the square of draws: {3, 4} gives 25 and passes, {4, 4} gives 32 and
        // is drawn again.
        const bool isNear = offset.x * offset.x + offset.y * offset.y <= Reach * Reach;
        if (isNear && _grid.IsWalkable(building->index + offset, NavMap::Soldier)) return building->index + offset;
    }
    return _land.GetMapCenter();
}
