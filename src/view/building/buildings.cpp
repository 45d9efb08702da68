#include "view/building/buildings.h"

#include <limits>
#include <utility>

#include "engine/app/app.h"
#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/map/map_events.h"
#include "sim/match/match_view.h"
#include "view/effects/particle_system_manager.h"
#include "view/units/labor.h"
#include "view/units/people_events.h"

namespace {

constexpr double LookInterval = 0.1;

}  // namespace

Building* Buildings::Find(TileIndex tile) {
    const auto shown = _buildings.find(tile);
    return shown == _buildings.end() ? nullptr : &shown->second.building;
}

Building* Buildings::FindAlong(const Ray& ray) {
    Building* first = nullptr;
    float nearest = std::numeric_limits<float>::infinity();
    for (auto& [tile, shown] : _buildings) {
        const std::optional<float> distance = DistanceTo(shown.building.Collider(), ray);
        if (!distance || *distance >= nearest) continue;
        nearest = *distance;
        first = &shown.building;
    }
    return first;
}

void Buildings::Started() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
    events.Listen<ON_BUILDING_INTERACTED>(*this, [this](const BuildingInteractedArg& touched) {
        if (Building* building = Find(touched.Value)) building->OnClick();
    });
    events.Listen<NATURAL_RESOURCE_REMOVED>(*this, [this](const NaturalResourceRemovedArg& removed) {
        GetScope().Need<LaborSystem>().HideWorkerByIndex(removed.index);
    });
    _own.fieldMaterial.castsShadow = _others.fieldMaterial.castsShadow = false;  // Too low for anyone to miss it.
    _others.material.Set("_BelongToOtherPlayer", 1.0f);
    _others.fieldMaterial.Set("_BelongToOtherPlayer", 1.0f);
    FollowRecords(true);
    _wasFrozen = GetScope().Need<MatchView>().Read<GameTimer>().TimeFreeze();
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
    for (const auto& record : GetScope().Need<MatchView>().Read<BuildingModel>().GetBuildingList()) {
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
    const auto& match = GetScope().Need<MatchView>();
    for (const RemovableNrResourceDao& clearing : match.Read<BuildingModel>().Data().to_remove_nr_resource_list) {
        if (clearing.state != RemovableNrResourceState::Removing) continue;
        GetScope().Need<LaborSystem>().ShowWorkerByIndex(
            LaborSystem::Builder, clearing.index,
            match.Read<Navigation>().GetOutlineWalkableIndexedByIndex(clearing.index, 1, NavMap::Labor));
    }
}

// A new town begins when its headquarters is being repaired.
void Buildings::FollowStart() {
    const auto& match = GetScope().Need<MatchView>();
    const bool isFrozen = match.Read<GameTimer>().TimeFreeze();
    if (!std::exchange(_wasFrozen, isFrozen) || isFrozen) return;
    const Vector3 center = MapAlgorithms::GetTilePositionByTileIndex(match.Read<MapController>().GetMapCenter());
    GetScope().Need<ParticleSystemManager>().PlayParticleByKey("vfx_game_start", 0,
                                                               Matrix4::Placed(center + Vector3{0, 0.1f, 0}));
}

void Buildings::Draw(DrawList& list) {
    for (Side* side : {&_own, &_others}) {
        side->buildings.Clear();
        side->fields.Clear();
    }
    for (const auto& [tile, shown] : _buildings) {
        Side& side = shown.building.BelongsToSelf() ? _own : _others;
        shown.building.Draw(side.buildings);
        shown.building.DrawFields(side.fields);
    }
    for (const Side* side : {&_own, &_others}) {
        side->buildings.Draw(list, side->material);
        side->fields.Draw(list, side->fieldMaterial);
    }
}
