#include "view/building/buildings.h"

#include <utility>

#include "engine/app/app.h"
#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_events.h"
#include "sim/match/match.h"
#include "view/effects/particle_system_manager.h"
#include "view/units/labor.h"
#include "view/units/people_events.h"

namespace {

constexpr double LookInterval = 0.1;

}  // namespace

void Buildings::Started() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
    events.Listen<ON_BUILDING_INTERACTED>(*this, [this](const BuildingInteractedArg& touched) {
        const auto shown = _buildings.find(touched.Value);
        if (shown != _buildings.end()) shown->second.building.Respond();
    });
    events.Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const NaturalResourceRemovedArg& removed) {
        GetScope().Need<LaborSystem>().HideWorkerByIndex(removed.index);
    });
    _fieldMaterial.castsShadow = false;  // Too low for anyone to miss it.
    FollowRecords(true);
    _wasFrozen = GetScope().Need<Match>().Need<GameTimer>().IsFrozen();
}

void Buildings::Updated() {
    const double now = GetScope().Need<FrameClock>().Time();
    if (now < _lastLook + LookInterval) return;
    _lastLook = now;
    FollowRecords(false);
    FollowClearings();
    FollowStart();
}

void Buildings::FollowRecords(bool wereThere) {
    ++_looks;
    for (const auto& record : GetScope().Need<Match>().Need<BuildingModel>().GetBuildingList()) {
        const auto shown = _buildings.find(record->index);
        if (shown == _buildings.end()) {
            _buildings.try_emplace(record->index, Building(GetScope(), *record, wereThere), _looks);
        } else {
            shown->second.building.Follow(*record);
            shown->second.lastLook = _looks;
        }
    }
    std::erase_if(_buildings, [this](const auto& entry) {
        const Shown& shown = entry.second;
        const bool isGone = shown.lastLook != _looks;
        if (isGone) shown.building.OnRemoved();
        return isGone;
    });
}

// Where trees or rocks are cleared away somebody is at it.
void Buildings::FollowClearings() {
    const auto& match = GetScope().Need<Match>();
    for (const RemovableNrResourceDao& clearing : match.Need<BuildingModel>().Data().to_remove_nr_resource_list) {
        if (clearing.state != RemovableNrResourceState::Removing) continue;
        GetScope().Need<LaborSystem>().ShowWorkerByIndex(
            LaborSystem::Builder, clearing.index,
            match.Need<Navigation>().GetOutlineWalkableIndexedByIndex(clearing.index, 1, NavMap::Labor));
    }
}

// A new town begins when its headquarters is being repaired.
void Buildings::FollowStart() {
    const auto& match = GetScope().Need<Match>();
    const bool isFrozen = match.Need<GameTimer>().IsFrozen();
    if (!std::exchange(_wasFrozen, isFrozen) || isFrozen) return;
    const Vector3 center = MapAlgorithms::GetTilePositionByTileIndex(match.Need<MapController>().GetMapCenter());
    GetScope().Need<ParticleSystemManager>().PlayParticleByKey("vfx_game_start", 0,
                                                               Matrix4::Placed(center + Vector3{0, 0.1f, 0}));
}

void Buildings::Draw(DrawList& list) {
    const double now = GetScope().Need<FrameClock>().Time();
    _crowd.Clear();
    _fields.Clear();
    for (const auto& [tile, shown] : _buildings) {
        shown.building.Draw(_crowd, now);
        shown.building.DrawFields(_fields);
    }
    _crowd.Draw(list, _material);
    _fields.Draw(list, _fieldMaterial);
}
