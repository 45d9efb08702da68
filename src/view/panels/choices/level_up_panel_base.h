#pragma once

#include <vector>

#include "engine/ui/layout/layout_group.h"
#include "view/panels/choices/level_up_tab_base.h"
#include "view/ui/framework/screens/panel_base.h"

// The cards of a level-up. A tap selects a card, and a button takes it.
class LevelUpPanelBase : public PanelBase {
public:
    Ref<Button> deselectBlocker, confirmButton, cancleButton;
    Ref<LayoutGroup> contentLayout;  // Holds the cards.
    Anchor contentAnchorNormal = Anchor::Center, contentAnchorSelected = Anchor::Center;
    Ref<CanvasGroup> selectHolder;  // Shown while a card is selected.
    Ref<Label> titleText, selectedIntroText;
    Ref<Image> HeroImg;
    Ref<Object> productionLinkParent, productionLinkHolder;  // Production links of the selected card's building.

    void Init(const LevelUpContentDao& content);

    // Selects a card, or explains why it is locked. -1 shows all cards again.
    virtual void OnSelectLab(int index);

    void OnConfirm();

    RECORD_OF_BASE(LevelUpPanelBase, PanelBase, deselectBlocker, confirmButton, cancleButton, contentLayout,
                   contentAnchorNormal, contentAnchorSelected, selectHolder, titleText, selectedIntroText, HeroImg,
                   productionLinkParent, productionLinkHolder)

protected:
    void OnAwake() override;
    virtual void OnInit() {}

    // Updates what depends on the town, because the match goes on behind the panel.
    virtual void Refresh();

    virtual bool CheckCanConfirm() const = 0;
    virtual bool OnConfirmAction(int place) = 0;  // False when the match no longer allows the choice.

    MatchView& GetMatch() const;
    void AskForChoice() const { titleText->SetKey("请从以下选项中挑选一项"); }

    LevelUpContentDao Context;
    std::vector<Ref<LevelUpTabBase>> tabs;
    int selectingTab = -1;

private:
    void AddTab(const LevelUpSelection& selection);
    void ShowSelectArea(bool shown) const;
    void ShowProductionLinks(std::string_view building) const;
};
