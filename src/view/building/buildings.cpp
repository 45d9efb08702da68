#include "view/building/buildings.h"

#include <limits>

#include "engine/app/app.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "view/units/people_events.h"

namespace {

constexpr double LookInterval = 0.1;

}  // namespace

Buildings::Buildings(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _tables(scene.Need<MatchView>().Read<MatchTables>()),
      _frames(scene.Need<MatchView>().Read<FrameSyncService>()),
      _closingSites(scene.Get<ClosingSites>()),
      _tints(_clock, [this](TileIndex tile, const BuildingDiscolorInfo* tint) { Paint(tile, tint); }) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_ADD_BUILDING>(*this, [this](const BuildingArg& added) { Add(added); });
    events.Listen<ON_REAL_REMOVE_BUILDING>(*this, [this](const BuildingArg& removed) {
        _tints.ExitDiscolor(removed.index);
        Remove(removed.index);
    });
    events.Listen<ON_BUILDING_FINISH>(*this, [this](const OnBuildingFinishArg& finished) {
        if (!finished.IsUpgrade) return LookNow();
        Remove(finished.index);  // The next level takes its place.
        Add(finished);
    });
    events.Listen<ON_BUILDING_DAMAGED>(*this, [this](const BuildingArg&) { LookNow(); });
    events.Listen<ON_BUILDING_RECOVERED>(*this, [this](const BuildingArg&) { LookNow(); });
    events.Listen<ON_BUILDING_INTERACTED>(*this, [this](const BuildingInteractedArg& entered) {
        Building* building = Find(entered.Value);
        if (building && !building->DoingDiscolor()) building->PlayAnimationClipByKey("click_response");
    });
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
    ListenForTints(events);
}

void Buildings::ListenForTints(EventBus& events) {
    events.Listen<BUILDING_ENTER_DISCOLOR>(*this, [this](const BuildingEnterDiscolorArg& asked) {
        _tints.AddDiscolor(asked.index, asked.color, asked.lifeTime, asked.priority);
    });
    events.Listen<BUILDING_EXIT_DISCOLOR>(*this, [this](const auto& ended) { _tints.ExitDiscolor(ended.index); });
}

void Buildings::Paint(TileIndex tile, const BuildingDiscolorInfo* tint) {
    if (Building* building = Find(tile)) tint ? building->DoDiscolor(*tint) : building->ExitDiscolor();
}

Building* Buildings::Find(TileIndex tile) {
    const auto shown = _buildings.find(tile);
    return shown == _buildings.end() ? nullptr : &shown->second;
}

Building* Buildings::FindAlong(const Ray& ray) {
    Building* first = nullptr;
    float nearest = std::numeric_limits<float>::infinity();
    for (auto& [tile, building] : _buildings) {
        if (!building.HasCollider()) continue;
        const std::optional<float> distance = DistanceTo(building.Collider(), ray);
        if (!distance || *distance >= nearest) continue;
        nearest = *distance;
        first = &building;
    }
    return first;
}

Vector3 Buildings::SeenStartOfShot(Vector3 start) {
    // Find needs the tower's middle tile. `start` may be over a corner of that tile, so this offset moves it inside.
    constexpr float Aside = 0.25f;
    Building* tower = Find(MapAlgorithms::GetTileIndexByPosition(start - Vector3{Aside, 0, Aside}));
    return tower ? tower->FindMuzzle().value_or(start) : start;
}

// Adds the buildings that are already there, such as those of a loaded run.
void Buildings::Started() {
    for (const BuildingDao* record : _town.GetBuildingList())
        _buildings.try_emplace(record->index, GetScope(), *record);
}

void Buildings::Updated() {
    if (_tintPasses.IsDue(_clock.UnscaledTime(), LookInterval)) _tints.ProcessDiscolor();
    for (auto& [tile, building] : _buildings) {
        building.PulseTint();
        building.FollowLauncher();
    }
    if (!_looks.IsDue(_clock.Time(), LookInterval)) return;
    for (auto& [tile, building] : _buildings) {
        if (const BuildingDao* record = _town.GetBuildingDaoByIndex(tile)) building.Follow(*record);
    }
}

// Shows a new building. Uses the existing entry if Started has already added the building.
void Buildings::Add(const BuildingArg& added) {
    Building& building = _buildings.try_emplace(added.index, GetScope(), RecordOf(added)).first->second;
    if (!_frames.IsCatchingFrame()) building.OnAdded();
    LookNow();  // Walls beside it may change.
}

void Buildings::Remove(TileIndex tile) {
    if (Building* building = Find(tile)) building->OnRemoved();
    _buildings.erase(tile);
    LookNow();
}

// Returns the building's record, or a new record if the building is already gone.
BuildingDao Buildings::RecordOf(const BuildingArg& added) const {
    const BuildingDao* record = _town.GetBuildingDaoByIndex(added.index);
    if (record && record->config_id == added.configId) return *record;
    const BuildingConfig* config =
        _tables.Of(_town.CaretakerOf(added.playerId)).Get<BuildingConfig>().At(added.configId);
    return {.player_id = added.playerId, .index = added.index, .config_id = added.configId, .config = config};
}

void Buildings::Draw(DrawList& list) {
    _crowd.Clear();
    _fields.Clear();
    for (const auto& [tile, building] : _buildings) {
        building.Draw(_crowd);
        building.DrawFields(_fields);
    }
    _closingSites.Draw(_crowd);
    _crowd.Draw(list);
    _fields.Draw(list);
}
