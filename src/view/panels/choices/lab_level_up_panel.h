#pragma once

#include "view/panels/choices/level_up_panel_base.h"

// Offers the cards of the town's next level. Taking one costs experience.
class LabLevelUpPanel : public LevelUpPanelBase {
public:
    Ref<Object> HeadquarterHints;  // Tells that the headquarters can be upgraded.
    Ref<Label> textGainPoint;
    Ref<Button> GoUpgradeBtn;

    void OnUpgradeBtnClicked();

    RECORD_OF_BASE(LabLevelUpPanel, LevelUpPanelBase, HeadquarterHints, textGainPoint, GoUpgradeBtn)

private:
    void OnAwake() override;
    void OnInit() override;
    bool IsHallReady() const;
    bool CheckCanConfirm() const override;
    bool OnConfirmAction(int place) override;
};
