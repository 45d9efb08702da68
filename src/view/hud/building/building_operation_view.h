#pragma once

#include "view/hud/building/building_modify_view.h"
#include "view/ui/framework/screens/ui_view_base.h"

struct BuildingDao;

// The buttons over the selected building. The view closes when the selection ends.
class BuildingOperationView : public UIViewBase {
public:
    Ref<Object> holder;
    Ref<Object> info_btn, upgrade_btn, upgrade_all_btn, repair_btn, repair_all_btn;
    Ref<Object> remove_btn, remove_all_btn, cancel_build_btn, cut_in_line_btn;

    void InitWithBuildingDao(const BuildingDao& building);

    // Each of these functions ends the selection.
    void OnInfoBtnClicked();
    void OnUpgradeBtnClicked() { Ask(BuildingOperations::AskUpgrade); }
    void OnUpgradeAllBtnClicked() { Ask(BuildingOperations::AskUpgradeAll); }
    void OnRemoveBtnClicked() { Ask(BuildingOperations::AskRemove); }
    void OnRemoveAllBtnClicked() { Ask(BuildingOperations::AskRemoveAll); }
    void OnRepairBtnClicked() { Ask(BuildingOperations::AskRepair); }
    void OnRepairAllBtnClicked() { Ask(BuildingOperations::AskRepairAll); }
    void OnPriorityBtnClicked();
    void OnCrazyBtnClicked();
    void OnCancelBtnClick() { UnselectBuilding(); }

    RECORD_OF_BASE(BuildingOperationView, UIViewBase, holder, info_btn, upgrade_btn, upgrade_all_btn, repair_btn,
                   repair_all_btn, remove_btn, remove_all_btn, cancel_build_btn, cut_in_line_btn)
    HANDLERS(BuildingOperationView, OnInfoBtnClicked, OnUpgradeBtnClicked, OnUpgradeAllBtnClicked, OnRemoveBtnClicked,
             OnRemoveAllBtnClicked, OnRepairBtnClicked, OnRepairAllBtnClicked, OnPriorityBtnClicked, OnCrazyBtnClicked,
             OnCancelBtnClick)

private:
    void OnAwake() override;
    void OnClose() override;

    void OfferRepair(const BuildingDao& building) const;
    void OfferRemoval(const BuildingDao& building) const;
    void OfferUpgrade(const BuildingDao& building) const;  // The button is gray until the upgrade is researched.
    std::string WhatToResearchFor(std::string_view building) const;
    void Ask(void (*operation)(Scope& scene, TileIndex building));
    void UnselectBuilding();

    TileIndex _building;
};

// Not used by the game yet. A single button over a ruin, which orders its repair.
class BuildingRebuildView : public UIViewBase {
public:
    void InitWithBuildingDao(const BuildingDao& building);
    void OnRebuildBtnClicked();

    HANDLERS(BuildingRebuildView, OnRebuildBtnClicked)

private:
    TileIndex _building;
};
