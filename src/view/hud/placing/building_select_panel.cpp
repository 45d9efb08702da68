#include "view/hud/placing/building_select_panel.h"

#include "engine/template/templates.h"
#include "engine/ui/core/event_trigger.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/building_menu.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/dragged_building.h"
#include "view/hud/placing/placing_events.h"
#include "view/hud/placing/shortage_text.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// A card leaves the list when the finger is this far above the list, in units of the canvas.
constexpr float HeightToLeave = 24;

Ref<BuildingNeedsUnit> FindCard(Ref<Object> part) {
    while (part && !part->Get<BuildingNeedsUnit>()) part = part->Parent();
    return part ? part->Get<BuildingNeedsUnit>() : Ref<BuildingNeedsUnit>();
}

}  // namespace

void BuildingSelectPanel::OnAwake() {
    _menu = &GetScope().Get<BuildingMenu>();
    EventTrigger& trigger = *BuildingList->Add<EventTrigger>();  // Gets the drags that scroll the list.
    trigger.onBeginDrag.Listen(*this, [this](const PointerData& finger) { _draggedCard = FindCard(finger.hit); });
    trigger.onDrag.Listen(*this, [this](const PointerData& finger) { OnDragged(finger); });
    AddCategories();
    RefreshBuildingListContent();
    GetScope().Need<EventBus>().Dispatch<OPEN_BUILDING_SELECT_PANEL>();
}

void BuildingSelectPanel::OnStart() {
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] { RefreshBuildingInteractable(); });
}

void BuildingSelectPanel::OnParentDestroy() { GetScope().Need<EventBus>().Dispatch<CLOSE_BUILDING_PANEL>(); }

void BuildingSelectPanel::AddCategories() {
    for (const std::string& category : _menu->GetCategories()) {
        if (category == "all" && GetScope().Get<GuideSystem>().IsInGuideScene()) continue;
        if (_currentSelection.empty()) _currentSelection = category;
        const Ref<Object> tab = GetScope().Need<Templates>().Instantiate("catagory_btn", *CategoryBtnHolder);
        tab->name = category;
        tab->GetWithin<Label>()->SetKey("building_cata_" + category);
        const Ref<Button> button = tab->Get<Button>();
        button->onClick.Listen(*this, [this, category] { OnCategoryButtonClicked(category); });
        GuideMarkUtil::AddGuideMarkByKey(*tab, category);
        _cateBtns.emplace(category, button);
    }
}

void BuildingSelectPanel::OnCategoryButtonClicked(const std::string& category) {
    _currentSelection = category;
    _selected = nullptr;
    RefreshBuildingListContent();
}

void BuildingSelectPanel::RefreshBuildingListContent() {
    _filling.Stop();
    _filling = GetScope().Need<Routines>().Start(*this, RefreshBuildingList());
}

// Adds one card a frame, so that no frame takes long.
Routine BuildingSelectPanel::RefreshBuildingList() {
    const bool isInLesson = GetScope().Get<GuideSystem>().IsInGuideScene();
    for (const auto& [category, button] : _cateBtns) {
        const bool isChosen = category == _currentSelection;
        button->interactable = !isChosen;
        button->chosen = isChosen;
        button->GetObject().Child("chosen")->SetActive(isChosen);
    }
    for (const auto& unit : _buildingItemList) {
        for (const Ref<GuideMark>& mark : unit->GetObject().GetAll<GuideMark>()) mark->Destroy();
        unit->GetObject().SetActive(false);
    }
    const std::vector<const BuildingConfig*> buildings = _menu->GetBuildings(_currentSelection);
    for (size_t place = 0; place < buildings.size(); ++place) {
        const BuildingConfig& building = *buildings[place];
        BuildingNeedsUnit& unit = UnitAt(place);
        unit.GetObject().name = building.key;
        unit.AddClickListener([this, &building] { OnBuildingBtnClicked(&building); });
        unit.SetBuildingConfig(building);
        unit.SetSelected(false);
        GuideMarkUtil::AddGuideMarkByKey(unit.GetObject(), building.key);
        if (place == 0) OnBuildingBtnClicked(isInLesson ? nullptr : &building);
        co_await NextFrame();
    }
    RefreshConfirmBtnInteractable();
}

BuildingNeedsUnit& BuildingSelectPanel::UnitAt(size_t place) {
    if (place == _buildingItemList.size()) {
        const Ref<Object> button = GetScope().Need<Templates>().Instantiate("building_button", *BuildingBtnHolder);
        _buildingItemList.push_back(button->Get<BuildingNeedsUnit>());
    }
    _buildingItemList[place]->GetObject().SetActive(true);
    return *_buildingItemList[place];
}

void BuildingSelectPanel::RefreshBuildingInteractable() {
    for (const auto& unit : _buildingItemList) {
        if (unit->GetObject().IsActive()) unit->UpdateInfo();
    }
    RefreshConfirmBtnInteractable();
}

void BuildingSelectPanel::OnBuildingBtnClicked(const BuildingConfig* building) {
    if (building) _menu->OnClickBuildingTab(*building);
    if (building == _selected) {
        if (!building) return;
        const std::string reason = _menu->WhyNot(*building);
        if (!reason.empty()) return HintView::ShowHintText(GetScope(), reason);
        DoubleTapShield::RaiseOver(ConfirmButton->GetRectTransform());  // A late tap there would move the building.
        return OnStartBuildingBtnClick();
    }
    _selected = building;
    for (const auto& unit : _buildingItemList) unit->SetSelected(unit->GetBuildingConfig() == building);
    SelectIntro->Init(building);
    RefreshConfirmBtnInteractable();
}

void BuildingSelectPanel::RefreshConfirmBtnInteractable() {
    if (!_selected) {
        ConfirmBtnText->SetKey("building_intro_panel_btn_start_build");
        return ConfirmButton->SetInteractable(false, "请先选择需要营造的建筑！");
    }
    const std::string reason = _menu->WhyNot(*_selected);
    ConfirmButton->SetInteractable(reason.empty(), reason);
    if (!GetScope().Get<GuideSystem>().CanBuild(_selected->key)) {
        ConfirmBtnText->SetKey("暂时无法建造");
    } else {
        ConfirmBtnText->SetKey(reason.empty() ? "building_select_panel_btn_start_build"
                                              : "building_select_panel_btn_lacking");
    }
}

void BuildingSelectPanel::OnStartBuildingBtnClick() {
    if (!_selected) return;
    const BuildingConfig& building = *_selected;
    Close();
    GetScope().Need<BuildingPlacement>().InitBuildingPlaceHolder(building);
}

void BuildingSelectPanel::OnDragged(const PointerData& finger) {
    const RectTransform& list = RectTransform::Of(*BuildingList);
    const bool hasLeft = list.FromScreen(finger.position).y > list.GetRect().Max().y + HeightToLeave;
    if (_draggedCard && hasLeft) TakeOut(*std::exchange(_draggedCard, {}), finger);
}

// Begins to drag the card's building onto the land, or tells why the building is not available.
void BuildingSelectPanel::TakeOut(const BuildingNeedsUnit& card, const PointerData& finger) {
    if (GetScope().Get<GuideSystem>().IsInGuideScene())  // In a lesson a drag counts as a tap.
        return card.GetObject().Get<Button>()->onClick.Raise();
    const BuildingConfig& building = *card.GetBuildingConfig();
    if (_selected != &building) OnBuildingBtnClicked(&building);
    const std::string reason = _menu->WhyNot(building);
    if (!reason.empty()) return HintView::ShowHintText(GetScope(), reason);
    DraggedBuilding::Take(GetScope(), building, finger);
    Close();
}

void BuildingSelectPanel::OnCloseBtnClick() {
    Close();
    GetScope().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
}
