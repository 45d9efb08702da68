/*
 * Lets lesson steps act on the town's buildings and wait for changes in them. Action steps do
 * their work in Act, while the waiting ones read the building model again at each check. The tile
 * set that GuideStepCopyBuildingDic fills is shared with
 * GuideStepWaitForBuildingListAndResourceList, which removes the buildings outside it when it
 * breaks, so the copy has to be made before the player starts to build.
 */
#include "view/lessons/steps/town_steps.h"

#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/match/building_requests.h"
#include "view/building/building_selection.h"
#include "view/hud/building/selected_building.h"
#include "view/hud/placing/placing_events.h"

void GuideStepAutoRepairBuilding::Act() { Stage().match.Requests().RepairBuildings({_index}); }

void GuideStepSelectBuilding::OnEnter() { Stage().scene.Get<BuildingSelection>().SelectAt(_buildingIndex); }

void GuideStepHideBuildingOperationView::Act() { Stage().scene.Get<BuildingSelection>().Select(nullptr); }

void GuideStepShowRebuildView::Act() {
    if (const BuildingDao* building = Stage().BuildingAt(_index))
        Stage().scene.Get<SelectedBuilding>().ShowRebuildView(*building);
}

void GuideStepWaitForBuildFinish::OnUpdate() {
    const BuildingDao* building = Stage().BuildingAt(_buildingIndex);
    if (building && building->building_state == BuildingStateType::BUILD_FINISHED) finished = true;
}

bool GuideStepRepairBuilding::CheckFinish() {
    const BuildingDao* building = task->GetBuildingDao(Stage());
    return building && !building->damaged;
}

void GuideStepCopyBuildingDic::Copy(const GuideStage& stage, std::unordered_set<TileIndex>& buildings) {
    // Clears first, so that a repeated copy replaces the old snapshot and keeps no tiles of
    // buildings that are gone.
    buildings.clear();
    for (const BuildingDao* building : stage.match.Read<BuildingModel>().GetBuildingList())
        buildings.insert(building->index);
}

void GuideStepWaitForBuildingListAndResourceList::OnUpdate() {
    const auto town = Stage().match.Read<BuildingModel>().GetBuildingList();
    BuildingCounts built;
    for (const BuildingDao* building : town) ++built[building->config->building_type];
    // A type outside the wanted list has a limit of zero. With 2 wanted of a type, a third one
    // breaks the step, while 1 keeps it waiting.
    const bool isTooMuch = std::ranges::any_of(built, [this](const auto& kind) {
        const auto wanted = _buildingCounts.find(kind.first);
        return wanted == _buildingCounts.end() || wanted->second < kind.second;
    });
    if (isTooMuch) {
        breaked = true;
        return;
    }
    // Wanted counts must be above zero: the counted map has no entry for an absent type, so a
    // wanted zero would never compare equal.
    if (built != _buildingCounts || !std::ranges::all_of(town, &BuildingDao::working)) return;
    (BringsWhatIsWanted() ? finished : breaked) = true;
}

bool GuideStepWaitForBuildingListAndResourceList::BringsWhatIsWanted() const {
    const auto& stock = Stage().match.Read<ResourceModel>();
    const auto& economy = Stage().match.Read<ResourceController>();
    // Compares exactly, so too much fails like too little. An empty list passes.
    return std::ranges::all_of(_neededResourceList, [&](const ResourceKeyPair& wanted) {
        const int figure = stock.IsResourceStatic(wanted.key) ? stock.GetResourceLeftByKey(wanted.key, false)
                                                              : economy.GetResProductionSpeed(wanted.key);
        return figure == wanted.count;
    });
}

void GuideStepWaitForBuildingListAndResourceList::OnBreak() {
    std::vector<TileIndex> added;
    for (const BuildingDao* building : Stage().match.Read<BuildingModel>().GetBuildingList()) {
        // A building that stood at the snapshot but is gone now is not brought back.
        if (!_backup->contains(building->index)) added.push_back(building->index);
    }
    if (!added.empty()) Stage().match.Requests().RemoveBuildings(added);
    Stage().events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
}
