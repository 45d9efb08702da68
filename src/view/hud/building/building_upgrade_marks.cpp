#include "view/hud/building/building_upgrade_marks.h"

#include <unordered_set>

#include "engine/time/frame_clock.h"
#include "sim/building/building_model.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "view/building/buildings.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace {

constexpr double MarkInterval = 0.5;  // Unscaled seconds.

}  // namespace

BuildingUpgradeMarks::BuildingUpgradeMarks(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _requests(scene.Need<MatchView>().Requests()),
      _guide(scene.Get<GuideSystem>()),
      _views(scene.Need<UIViewSystem>()),
      _buildings(scene.Need<Buildings>()) {}

void BuildingUpgradeMarks::Updated() {
    if (_clock.UnscaledTime() < _nextLook) return;
    _nextLook = _clock.UnscaledTime() + MarkInterval;
    Icons().IssueIconHolder().SetLocalScale(_views.IsInBuildOrModifyState() ? Vector3{} : Vector3{1, 1, 1});
    if (_guide.CanUpgradeBuilding()) UpdateBuildingUpgradableShowingState();
}

void BuildingUpgradeMarks::UpdateBuildingUpgradableShowingState() {
    std::erase_if(_marks, [](const auto& mark) { return !mark.second.view; });  // They end with their buildings.
    std::unordered_set<TileIndex> walls;  // For which another one carries the icon.
    for (const BuildingDao* building : _town.GetBuildingList()) {
        const TileIndex index = building->index;
        const bool canUpgrade =
            !walls.contains(index) && _requests.CheckCanBuildingUpgradeReason(index) == BuildingUpgradeFailedReason::OK;
        SetBuildingIssueIcon(index, canUpgrade);
        if (!canUpgrade || building->config->building_type != BuildingTypeType::WALL) continue;
        for (const TileIndex wall : _town.GetAllSameBorderingBuildings(*building, false)) walls.insert(wall);
    }
}

void BuildingUpgradeMarks::SetBuildingIssueIcon(TileIndex index, bool canUpgrade) {
    const auto mark = _marks.find(index);
    if ((mark != _marks.end()) == canUpgrade) return;
    if (!canUpgrade) {
        Icons().RemoveSceneFollowerByTag(mark->second.tag);
        _marks.erase(mark);
    } else if (const Building* building = _buildings.Find(index)) {
        const Vector3 above = {0, building->Height() + 1, 0};
        SceneIcon<BuildingIssueIcon>& icon = _marks[index];
        icon = Icons().Show<BuildingIssueIcon>("building_issue_icon", {*building, building->Position()}, above,
                                               Icons().IssueIconHolder());
        icon.view->SetBuilding(index);
    }
}
