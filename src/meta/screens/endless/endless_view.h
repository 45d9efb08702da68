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

// Starts or continues an endless run, in the menu or after a won level.
class EndlessView : public Component {
public:
    Ref<HeroSelectionComponent> HeroSelection;
    Ref<Object> IntroHolder, MallHolder, MallContentHolder, BuffContentHolder, EmptyBuffText, UICameraHolder;
    Ref<Label> TitleText, MoneyText, RewardText, KillText, ButtonText;
    Ref<Button> AbandonGameBtn, StartGameBtn, CurrentRewardButton;
    Ref<Image> CurrentRewardIcon;
    Ref<ProgressBar> RewardProgressBar;
    Ref<ScrollRect> bought;  // Scrolls BuffContentHolder.

    // `run` is null before a run has begun. With `isBetweenLevels`, shows the buffs on offer.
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
    Task<> TryToGoOn(EndlessDataManager& endless);  // Reads the saved run again, and starts the level if that succeeds.
    void Refresh(EndlessDataManager& endless);
    void ShowOffers(const EndlessSavingDao& run);
    void ShowReward(int killCount);
    void BeginLevel(EndlessDataManager& endless);

    KeptRun _level = {KeptRun::State::Unreadable};  // The level in progress.
    bool _isTrying = false;                         // To go on with a run that could not be read.
    const EndlessRewardConfig* _reward = nullptr;   // The row of the box that the run has earned, or null.
    Ref<UICamaraControllerRenderTexture> _uiCamCtrl;
};
