#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "meta/roads/kept_run.h"
#include "online/player/story/endless_data_manager.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/heroes/hero_selection_component.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

struct EndlessRewardConfig;

// Between the levels of an endless run, in the menu and after a won one: what the run has come to, the box that it has
// earned so far, buffs to buy, and the way on.
class EndlessView : public Component {
public:
    Ref<HeroSelectionComponent> HeroSelection;
    Ref<Object> IntroHolder, MallHolder, MallContentHolder, BuffContentHolder, EmptyBuffText, UICameraHolder;
    Ref<Label> TitleText, MoneyText, RewardText, KillText, ButtonText;
    Ref<Button> AbandonGameBtn, StartGameBtn, CurrentRewardButton;
    Ref<Image> CurrentRewardIcon;
    Ref<ProgressBar> RewardProgressBar;
    Ref<ScrollRect> bought;  // Holds BuffContentHolder.

    // Null before there is one. Buffs are on offer between its levels only.
    void ShowRun(const EndlessSavingDao* run, bool isBetweenLevels);

    void OnClickStart();
    void OnClickAbandon();
    void OnClickReward();

    RECORD(EndlessView, HeroSelection, IntroHolder, MallHolder, MallContentHolder, BuffContentHolder, EmptyBuffText,
           UICameraHolder, TitleText, MoneyText, RewardText, KillText, ButtonText, AbandonGameBtn, StartGameBtn,
           CurrentRewardButton, CurrentRewardIcon, RewardProgressBar, bought)
    HANDLERS(EndlessView, OnClickAbandon, OnClickReward, OnClickStart)

private:
    void Created() override;

    Task<> FindRun(EndlessDataManager& endless);
    Task<> TryToGoOn(EndlessDataManager& endless);  // When its level has not been read before.
    void Refresh(EndlessDataManager& endless);
    void ShowOffers(const EndlessSavingDao& run);
    void ShowReward(int killCount);
    void BeginLevel(EndlessDataManager& endless);

    KeptRun _level = {KeptRun::State::Unreadable};  // The one under way, once it has been read.
    const EndlessRewardConfig* _reward = nullptr;   // With a box, for what the run has killed.
    Ref<UICamaraControllerRenderTexture> _uiCamCtrl;
};
