#include "view/building/clearings.h"

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"
#include "view/units/labor.h"

Clearings::Clearings(Scope& scene)
    : _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _land(scene.Need<MatchView>().Read<MapModel>()),
      _navigation(scene.Need<MatchView>().Read<Navigation>()),
      _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _labor(scene.Need<LaborSystem>()) {
    scene.Need<EventBus>().Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const auto& removed) { End(removed.index); });
}

void Clearings::Updated() {
    for (const RemovableNrResourceDao& clearing : _town.Data().to_remove_nr_resource_list) {
        const NrResourceConfig* resource = _land.GetNrConfigByIndex(clearing.index);
        if (clearing.state != RemovableNrResourceState::Removing || !resource || resource->remove_time <= 0) continue;
        const auto known = std::ranges::find(_jobs, clearing.index, &Job::tile);
        const Job& job = known == _jobs.end() ? Begin(clearing.index, *resource) : *known;
        job.bar.view->SetProgress(float((_timer.CurrentTime() - clearing.removeStartTime) / resource->remove_time));
    }
}

Clearings::Job& Clearings::Begin(TileIndex tile, const NrResourceConfig& resource) {
    constexpr Vector3 OverTheTrees = {0, 1.3f, 0};
    if (resource.remove_time > LaborSystem::LongestJobWithoutBuilder) {
        _labor.ShowWorkerByIndex(LaborSystem::Builder, tile,
                                 _navigation.GetOutlineWalkableIndexedByIndex(tile, 1, NavMap::Labor));
    }
    const Vector3 place = MapAlgorithms::GetTilePositionByTileIndex(tile);
    return _jobs.emplace_back(
        Job{tile, GetScope().Get<SceneIconSystem>().ShowRemoveNrResourceBar(place, OverTheTrees)});
}

void Clearings::End(TileIndex tile) {
    const auto job = std::ranges::find(_jobs, tile, &Job::tile);
    if (job == _jobs.end()) return;
    GetScope().Get<SceneIconSystem>().RemoveSceneFollowerByTag(job->bar.tag);
    _jobs.erase(job);
    _labor.HideWorkerByIndex(tile, LaborSystem::Builder);
}
