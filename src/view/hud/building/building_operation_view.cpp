/*
 * Shows the buttons for the selected building and passes each press on as an order or a panel.
 * OnAwake hides the children of the holder, and InitWithBuildingDao then turns on those that fit
 * the building and its owner, so a button that no condition offers stays hidden. After that the
 * view keeps just the building's index, and the handlers look up what they need with it. Each
 * handler ends in UnselectBuilding, which clears the selection after a short delay. The smaller
 * rebuild view orders one repair and closes itself.
 */
#include "view/hud/building/building_operation_view.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <ranges>

#include "engine/motion/tweens.h"
#include "sim/building/building_model.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/lab_controller.h"
#include "sim/units/progress/lab_model.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_info_panel.h"
#include "view/ui/framework/screens/panel_system.h"

using enum BuildingStateType;

void BuildingOperationView::OnAwake() {
    for (const Ref<Object>& button : holder->Children()) button->SetActive(false);
    auto& match = GetScope().Need<MatchView>();
    match.Notes().SetFloatByKey("FIRST_OPEN_BUILDING_OPERATION", match.Read<GameTimer>().GetCurrentRealTime());
}

void BuildingOperationView::OnClose() {
    // Clears the selection also when something other than a button closes the view, so no building
    // stays selected without its buttons.
    GetScope().Get<BuildingSelection>().Select(nullptr);
    UIViewBase::OnClose();
}

void BuildingOperationView::InitWithBuildingDao(const BuildingDao& building) {
    _building = building.index;
    info_btn->SetActive(true);
    const auto& match = GetScope().Need<MatchView>();
    // In a playback, or over another player's building, the info button is the sole one offered,
    // because the others act on the building.
    if (match.IsPlayBack() || !match.Read<MatchSetup>().IsSelf(building.player_id)) return;
    cut_in_line_btn->SetActive(building.IsWaitingForWorker());
    // Cancel and remove exclude each other: cancel needs NOT_BUILDING, while OfferRemoval asks for
    // some other state.
    cancel_build_btn->SetActive(building.building_state == NOT_BUILDING);
    OfferRepair(building);
    OfferRemoval(building);
    OfferUpgrade(building);
}

// Offers the repair of a ruin that the town began with. Ruins made by enemies are repaired automatically.
void BuildingOperationView::OfferRepair(const BuildingDao& building) const {
    const auto& town = GetScope().Need<MatchView>().Read<BuildingModel>();
    // Returning early leaves the button hidden, as OnAwake set it. A repair that is already
    // running must not be offered again.
    if (!building.damaged || town.IsBuildingRepairing(building.index)) return;
    repair_btn->SetActive(GetScope().Get<GuideSystem>().EnableBuildingRepair());
}

void BuildingOperationView::OfferRemoval(const BuildingDao& building) const {
    if (!GetScope().Get<GuideSystem>().EnableBuildingDelete()) return;
    // The headquarter can never be removed from here, whatever its state.
    remove_btn->SetActive(building.building_state != NOT_BUILDING && !building.IsHeadquarter());
    remove_all_btn->SetActive(building.config->building_type == BuildingTypeType::WALL);
}

void BuildingOperationView::OfferUpgrade(const BuildingDao& building) const {
    auto& match = GetScope().Need<MatchView>();
    const BuildingConfig* next = match.Read<BuildingModel>().GetBuildingNextConfig(building);
    // A null next means that there is no further level to offer. Damaged or unfinished buildings
    // get no upgrade button at all, in contrast to locked ones, which get a gray button.
    if (!GetScope().Get<GuideSystem>().CanUpgradeBuilding() || !next || building.damaged ||
        building.building_state != BUILD_FINISHED)
        return;
    const bool isUnlocked = match.Read<LabController>().IsBuildingUnlocked(next->key);
    upgrade_btn->SetActive(true);
    // A locked upgrade keeps its button, so that the player can learn from it which research is
    // missing. The text is worked out for the locked case alone.
    upgrade_btn->Get<Button>()->SetInteractable(isUnlocked, isUnlocked ? "" : WhatToResearchFor(next->key));
    // A list of one would do no more than the plain upgrade button, hence the test for more than
    // 1. The list is requested last, so it is not built for locked buildings or for those limited
    // to one.
    upgrade_all_btn->SetActive(isUnlocked && building.config->building_max_count != 1 &&
                               match.Requests().GetUpgradeAllBuildingList(building.index).size() > 1);
}

// Names each missing step after the first building that it unlocks, going through the steps from
// last to first. Steps that unlock no building are left out: if the steps unlock A, nothing and C,
// the text lists "C · A".
std::string BuildingOperationView::WhatToResearchFor(std::string_view building) const {
    const auto& texts = GetScope().Need<Localization>();
    std::vector<std::string> names;
    const auto steps = GetScope().Need<MatchView>().Read<LabModel>().GetMissingStepsTo(building);
    for (const LabItemConfig* step : steps | std::views::reverse) {
        if (!step->unlock_buildings.empty())
            names.push_back(texts.GetBuildingNameByKey(step->unlock_buildings.front()));
    }
    // Without this fallback the hint would hold an empty list, either because no step is missing
    // or because none of them unlocks a building.
    if (names.empty()) return "暂未解锁升级项";
    return texts.GetLocalizedStr("building_operation_research_first", {fmt::format("{}", fmt::join(names, " · "))});
}

void BuildingOperationView::OnInfoBtnClicked() {
    // The panel may fail to show. The selection ends in either case.
    if (const auto panel = GetScope().Need<PanelSystem>().Show<BuildingInfoPanel>("building_info_panel"))
        panel->InitByBuildingDao(_building);
    UnselectBuilding();
}

void BuildingOperationView::OnPriorityBtnClicked() {
    GetScope().Need<MatchView>().Send(CutInLine{.index = _building});
    UnselectBuilding();
}

void BuildingOperationView::OnCrazyBtnClicked() {
    // The building may have gone from the scene since it was selected, so it is looked up again by
    // its index.
    if (Building* building = GetScope().Need<Buildings>().Find(_building)) building->EnterCrazyMode();
    UnselectBuilding();
}

// The operation is a plain function that receives the scope and the index but not this view,
// because the view is about to close and must not be needed afterwards.
void BuildingOperationView::Ask(void (*operation)(Scope& scene, TileIndex building)) {
    operation(GetScope(), _building);
    UnselectBuilding();
}

// Ends the selection a moment later, so that the press of the button is seen.
void BuildingOperationView::UnselectBuilding() {
    constexpr float Seconds = 0.1f;
    GetScope()
        .Need<Tweens>()
        .After(*this, Seconds, [this] { GetScope().Get<BuildingSelection>().Select(nullptr); })
        .Unscaled();
}

void BuildingRebuildView::InitWithBuildingDao(const BuildingDao& building) { _building = building.index; }

void BuildingRebuildView::OnRebuildBtnClicked() {
    GetScope().Need<MatchView>().Requests().RepairBuildings({_building});
    Close();
}
