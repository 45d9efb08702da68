#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/routine/routines.h"
#include "engine/ui/core/pointer_handler.h"
#include "view/hud/placing/building_intro.h"
#include "view/hud/placing/building_needs_unit.h"
#include "view/ui/framework/screens/panel_base.h"

class BuildingMenu;

// The list of what can be built, by categories. Cards can be dragged onto the land.
class BuildingSelectPanel : public PanelBase {
public:
    Ref<Object> BuildingList, BuildingBtnHolder, CategoryBtnHolder;
    Ref<BuildingIntro> SelectIntro;
    Ref<Button> ConfirmButton;
    Ref<Label> ConfirmBtnText;

    void OnCategoryButtonClicked(const std::string& category);

    // Chooses a building; null clears the choice. A second tap on the chosen building begins to place it.
    void OnBuildingBtnClicked(const BuildingConfig* building);

    void OnStartBuildingBtnClick();
    void OnCloseBtnClick();

    RECORD_OF_BASE(BuildingSelectPanel, PanelBase, BuildingList, BuildingBtnHolder, CategoryBtnHolder, SelectIntro,
                   ConfirmButton, ConfirmBtnText)
    HANDLERS(BuildingSelectPanel, OnCloseBtnClick, OnStartBuildingBtnClick)

private:
    void OnAwake() override;
    void OnStart() override;
    void OnParentDestroy() override;

    void AddCategories();
    void RefreshBuildingListContent();
    Routine RefreshBuildingList();
    BuildingNeedsUnit& UnitAt(size_t place);
    void RefreshBuildingInteractable();
    void RefreshConfirmBtnInteractable();
    void OnDragged(const PointerData& finger);
    void TakeOut(const BuildingNeedsUnit& card, const PointerData& finger);

    BuildingMenu* _menu = nullptr;
    std::string _currentSelection;  // The category.
    const BuildingConfig* _selected = nullptr;
    std::vector<Ref<BuildingNeedsUnit>> _buildingItemList;  // Unused cards are hidden, not removed.
    std::map<std::string, Ref<Button>> _cateBtns;
    Ref<BuildingNeedsUnit> _draggedCard;
    StartedRoutine _filling;
};
