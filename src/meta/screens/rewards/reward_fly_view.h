#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "meta/screens/rewards/reward_fly_view_animation.h"
#include "view/ui/framework/screens/reward_fly_view_base.h"

struct ItemConfig;

// An item that the player has just got.
class RewardFlyView : public RewardFlyViewBase {
public:
    Ref<Object> UICamHolder, CardFlyHolder, ClickText, ProgressBarContainer, TabCanUpgrade;
    Ref<Button> SkipButton;
    Ref<Image> IconImg;
    Ref<Label> NameText, QualityText, DescText;

    void Init(RewardFlyViewShowParam reward) override;
    void SetProgressBarInfo(int before, int after, int total, const std::string& label);
    bool IsPanelAnimationComplete() const { return _isSkipped || _anim->IsAllComplete(); }

    void OnClick();
    void OnClickSkip();

    RECORD_OF_BASE(RewardFlyView, RewardFlyViewBase, UICamHolder, CardFlyHolder, ClickText, ProgressBarContainer,
                   TabCanUpgrade, SkipButton, IconImg, NameText, QualityText, DescText)
    HANDLERS(RewardFlyView, OnClick, OnClickSkip)

private:
    void OnParentDestroy() override;
    void Updated() override;

    void ShowBasicInfo(const ItemConfig& item);
    void ShowCards();
    void ShowProgress(const ItemConfig& item);

    RewardFlyViewShowParam _reward;
    Ref<RewardFlyViewAnimation> _anim;
    bool _isSkipped = false;
};
