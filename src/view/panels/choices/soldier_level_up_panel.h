#pragma once

#include "view/hud/building/building_resource_item.h"
#include "view/panels/choices/level_up_panel_base.h"

// The army's next level: new units, upgrades and buffs. The player pays before he sees the cards.
class SoldierLevelUpPanel : public LevelUpPanelBase {
public:
    Ref<Object> basicHolder;        // Shown together with the cards.
    Ref<Object> ResourceComponent;  // Shows the price and the button that pays it.

    // Shown if the selected card takes a unit to its last level, which also costs a rare resource.
    Ref<Object> costItemParent;
    Ref<BuildingResourceItem> costItem;

    // The bonds of the selected card, counted as if the player had already taken it.
    Ref<Object> selectBondParent, selectBondHolder;

    void OnSelectLab(int index) override;

    RECORD_OF_BASE(SoldierLevelUpPanel, LevelUpPanelBase, basicHolder, ResourceComponent, costItemParent, costItem,
                   selectBondParent, selectBondHolder)

private:
    void OnAwake() override;
    void OnInit() override;
    void Refresh() override;
    bool CheckCanConfirm() const override;
    bool OnConfirmAction(int place) override;

    void ShowCards(bool shown);
    void RefreshOwnedContent();
    void RefreshSelectBondContent();
    void AddBond(const std::string& tag, bool isAddBond);
};
