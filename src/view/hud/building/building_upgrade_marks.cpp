/*
 * Keeps upgrade icons over buildings by polling twice per unscaled second instead of reacting to
 * each event. A pass first hides or shows the whole icon layer, then checks the town, but only if
 * something that can alter the answer has changed. The map of marks records which buildings have
 * an icon, so icons are created and removed only where the wanted state differs. An unlocked lab
 * item merely sets a flag, which the next check picks up.
 */
#include "view/hud/building/building_upgrade_marks.h"

#include <algorithm>
#include <unordered_set>

#include "engine/time/frame_clock.h"
#include "engine/ui/controls/button.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/progress/progress_events.h"
#include "view/building/buildings.h"
#include "view/guide/guide_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace {

constexpr double MarkInterval = 0.5;  // Unscaled seconds.

}  // namespace

BuildingUpgradeMarks::BuildingUpgradeMarks(Scope& scene)
    : _clock(scene.Need<FrameClock>()),
      _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _stock(scene.Need<MatchView>().Read<ResourceModel>()),
      _lab(scene.Need<MatchView>().Read<LabController>()),
      _requests(scene.Need<MatchView>().Requests()),
      _guide(scene.Get<GuideSystem>()),
      _views(scene.Need<UIViewSystem>()),
      _buildings(scene.Need<Buildings>()) {
    scene.Need<EventBus>().Listen<ON_UNLOCK_LAB_ITEM>(*this, [this](const auto&) { _hasDiscovered = true; });
}

void BuildingUpgradeMarks::Updated() {
    // While an icon is held down nothing is touched, since an update could remove the button
    // before its press ends. No change gets lost, because HasAnythingChanged has not run yet and
    // will still find it later.
    if (!_looks.IsDue(_clock.UnscaledTime(), MarkInterval) || IsAnyPressed()) return;
    // A scale of zero hides all the icons together and leaves their entries in the map alone.
    Icons().IssueIconHolder().SetLocalScale(_views.IsInBuildOrModifyState() ? Vector3{} : Vector3{1, 1, 1});
    // The order matters: while the guide forbids upgrades, HasAnythingChanged is not called, so
    // the changes wait until upgrades are allowed.
    if (_guide.CanUpgradeBuilding() && HasAnythingChanged()) UpdateBuildingUpgradableShowingState();
}

bool BuildingUpgradeMarks::IsAnyPressed() const {
    return std::ranges::any_of(_marks, [](const auto& mark) {
        return mark.second.view && mark.second.view->GetObject().template Get<Button>()->IsPressed();
    });
}

bool BuildingUpgradeMarks::HasAnythingChanged() {
    // A mark whose view has gone must leave the map, or SetBuildingIssueIcon would take the icon
    // as present and never show it again.
    const bool hasLostIcon = std::erase_if(_marks, [](const auto& mark) { return !mark.second.view; }) > 0;
    // ProductionChanges rises whenever a building starts or stops working, so the buildings need no comparison.
    const bool hasPaid = _stock.GetResourceList() != _lastStock;
    if (hasPaid) _lastStock = _stock.GetResourceList();
    const int production = _stock.ProductionChanges();
    // Stores the new count and compares the old one. The field starts at -1, so even a first count
    // of 0 reads as a change.
    const bool makesOther = std::exchange(_lastProduction, production) != production;
    const bool hasHallPermission = _lab.IsAllPlayerUnlockHeadquarter();
    const bool haveOthersLearned = std::exchange(_hadHallPermission, hasHallPermission) != hasHallPermission;
    // The flag is exchanged first so that it is cleared each time. The other values were worked
    // out above, because a short circuit here would otherwise skip storing some of them.
    return std::exchange(_hasDiscovered, false) || haveOthersLearned || hasLostIcon || hasPaid || makesOther;
}

void BuildingUpgradeMarks::UpdateBuildingUpgradableShowingState() {
    std::unordered_set<TileIndex> walls;  // Walls that need no icon, because a connected wall has one.
    for (const BuildingDao* building : _town.GetBuildingList()) {
        const TileIndex index = building->index;
        // The first upgradable wall in list order gets the icon for its group. If walls 4, 5 and 6
        // are connected and 4 can be upgraded, 5 and 6 enter the set and lose any icon they had.
        // If 4 cannot, 5 is tried next.
        const bool canUpgrade =
            !walls.contains(index) && _requests.CheckCanBuildingUpgradeReason(index) == BuildingUpgradeFailedReason::OK;
        SetBuildingIssueIcon(index, canUpgrade);
        if (!canUpgrade || building->config->building_type != BuildingTypeType::WALL) continue;
        for (const TileIndex wall : _town.GetAllSameBorderingBuildings(*building, false)) walls.insert(wall);
    }
}

void BuildingUpgradeMarks::SetBuildingIssueIcon(TileIndex index, bool canUpgrade) {
    const auto mark = _marks.find(index);
    // Nothing to do if an icon exists and is wanted, or is missing and not wanted. Past this line,
    // a false canUpgrade means that the mark exists and can be read.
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
