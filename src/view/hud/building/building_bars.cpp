#include "view/hud/building/building_bars.h"

#include "engine/time/frame_clock.h"
#include "sim/building/building_controller.h"
#include "sim/building/building_health_controller.h"
#include "sim/match/match_view.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"

namespace {

// Unscaled seconds.
constexpr double BarInterval = 0.1, HealthInterval = 1;
constexpr float FillSeconds = 0.5f;

float HealthOf(const BuildingDao& building) { return float(building.health) / float(building.MaxHealth()); }

}  // namespace

BuildingBars::BuildingBars(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _work(scene.Need<MatchView>().Read<BuildingController>()),
      _health(scene.Need<MatchView>().Read<BuildingHealthController>()),
      _setup(scene.Need<MatchView>().Read<MatchSetup>()),
      _buildings(scene.Need<Buildings>()),
      _selection(scene.Get<BuildingSelection>()) {}

void BuildingBars::Updated() {
    const double now = _clock.UnscaledTime();
    if (!_looks.IsDue(now, BarInterval)) return;
    const Building* selected = _selection.Selected();
    if (std::exchange(_lastSelected, selected) != selected) _looksAtHealth = {};
    const bool looksAtAll = _looksAtHealth.IsDue(now, HealthInterval);

    for (Bars* bars : {&_workBars, &_healthBars})  // Removes the entries of destroyed bars.
        std::erase_if(*bars, [](const auto& bar) { return !bar.second.view; });
    for (const BuildingDao* record : _town.GetBuildingList()) {
        const Building* building = _buildings.Find(record->index);
        if (!building) continue;
        FollowWork(*building, *record);
        if (looksAtAll || building == selected) FollowHealth(*building, *record);
    }
}

void BuildingBars::FollowWork(const Building& building, const BuildingDao& record) {
    const bool isUnderRepair = _health.GetBuildingUnderRepair() == record.index;
    if (!record.HasWorker() && !isUnderRepair) return Hide(_workBars, record.index);
    SceneIconSystem::Bar& bar = _workBars[record.index];
    if (!bar.view) bar = Icons().ShowBuildingProgressBar({building, building.Position()}, {0, building.Height(), 0});
    bar.view->SetProgress(record.HasWorker() ? float(_work.GetWorkProgress(record)) : HealthOf(record));
}

void BuildingBars::FollowHealth(const Building& building, const BuildingDao& record) {
    if (&building != _selection.Selected() && !ShowsHealth(record)) return Hide(_healthBars, record.index);
    SceneIconSystem::Bar& bar = _healthBars[record.index];
    if (!bar.view) bar = Icons().ShowBuildingHealthBar({building, building.Position()}, {0, building.Height(), 0});
    bar.view->DoFillAmount(HealthOf(record), FillSeconds);
}

// Whether a building shows its health without being selected.
bool BuildingBars::ShowsHealth(const BuildingDao& record) const {
    using enum BuildingStateType;
    if (record.building_state == BUILDING || record.building_state == REBUILDING) return false;
    return record.health < record.MaxHealth() && (!record.damaged || _setup.IsSelf(record.player_id));
}

void BuildingBars::Hide(Bars& bars, TileIndex building) {
    const auto bar = bars.find(building);
    if (bar == bars.end()) return;
    Icons().RemoveSceneFollowerByTag(bar->second.tag);
    bars.erase(bar);
}
