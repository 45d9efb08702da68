#include "view/building/clearings.h"

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"
#include "view/units/labor.h"

Clearings::Clearings(Scope& scene)
    : _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _land(scene.Need<MatchView>().Read<MapModel>()),
      _navigation(scene.Need<MatchView>().Read<Navigation>()),
      _labor(scene.Need<LaborSystem>()) {
    scene.Need<EventBus>().Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const auto& removed) { End(removed.index); });
}

void Clearings::Updated() {
    for (const RemovableNrResourceDao& clearing : _town.Data().to_remove_nr_resource_list) {
        const bool isKnown = std::ranges::find(_begun, clearing.index) != _begun.end();
        if (clearing.state == RemovableNrResourceState::Removing && !isKnown) Begin(clearing.index);
    }
}

void Clearings::Begin(TileIndex tile) {
    _begun.push_back(tile);
    const NrResourceConfig* resource = _land.GetNrConfigByIndex(tile);
    if (!resource || resource->remove_time <= LaborSystem::LongestJobWithoutBuilder) return;
    _labor.ShowWorkerByIndex(LaborSystem::Builder, tile,
                             _navigation.GetOutlineWalkableIndexedByIndex(tile, 1, NavMap::Labor));
}

void Clearings::End(TileIndex tile) {
    if (std::erase(_begun, tile) > 0) _labor.HideWorkerByIndex(tile, LaborSystem::Builder);
}
