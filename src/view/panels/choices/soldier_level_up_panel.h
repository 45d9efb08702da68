#pragma once

#include "view/hud/building/building_resource_item.h"
#include "view/panels/choices/level_up_panel_base.h"

// The army's next level: new units, more of what they can do, and buffs. The player pays before he sees the cards.
class SoldierLevelUpPanel : public LevelUpPanelBase {
public:
    Ref<Object> basicHolder;        // What belongs to the cards.
    Ref<Object> ResourceComponent;  // The price, and the button that pays it.

    // A unit's last level also costs one of a rare resource.
    Ref<Object> costItemParent;
    Ref<BuildingResourceItem> costItem;

    // What the selected card does for the army's bonds.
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
