#include "view/building/building_crew.h"

#include "sim/building/building_controller.h"
#include "sim/match/match_view.h"
#include "view/units/idle_labor.h"
#include "view/units/labor.h"

BuildingCrew::BuildingCrew(Scope& scene, TileIndex tile)
    : _work(scene.Need<MatchView>().Read<BuildingController>()),
      _navigation(scene.Need<MatchView>().Read<Navigation>()),
      _labor(scene.Need<LaborSystem>()),
      _porters(scene.Need<IdleLaborSystem>()),
      _stations(scene.Get<WorkerStations>()),
      _tile(tile) {}

void BuildingCrew::FollowWork(const BuildingDao& building) {
    if (!NeedsBuilder(building)) return _labor.HideWorkerByIndex(_tile, LaborSystem::Builder);
    _labor.ShowWorkerByIndex(
        LaborSystem::Builder, _tile,
        _navigation.GetOutlineWalkableIndexedByIndex(_tile, building.config->width, NavMap::Labor));
}

// Whether the work is long enough to show a builder.
bool BuildingCrew::NeedsBuilder(const BuildingDao& building) const {
    if (!building.HasWorker()) return false;
    const bool isUpgrade = building.building_state == BuildingStateType::UPGRADING;
    const Fix duration = isUpgrade ? Fix(building.config->build_duration) : _work.GetWorkDuration(building);
    return duration > LaborSystem::LongestJobWithoutBuilder;
}

void BuildingCrew::Open(const BuildingDao& building, const Model& model) {
    if (!_station) _station = _stations.Choose(building);
    _labor.ShowWorkerByIndex(_station->figure, _tile, _station->tiles);
    _porters.SetPresent(_tile, model.FindSpot(IdleLaborSystem::Figure));
}

void BuildingCrew::Close() {
    if (_station && !_station->tiles.empty()) _labor.HideWorkerByIndex(_tile, _station->figure);
    _porters.SetPresent(_tile, false);
}

void BuildingCrew::DismissAll() {
    _labor.HideWorkerByIndex(_tile);
    _porters.SetPresent(_tile, false);
}
