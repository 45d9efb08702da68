#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/reward_fly_view_base.h"

// One item that the player has just got, as the thing that it is. A tap goes on to the next.
class RewardFlyView : public RewardFlyViewBase {
public:
    Ref<Object> UICamHolder;
    Ref<Button> SkipButton;
    Ref<Image> IconImg;
    Ref<Label> NameText, QualityText, DescText, CountText;

    void Init(RewardFlyViewShowParam reward) override;

    void OnClick();
    void OnClickSkip();

    RECORD_OF_BASE(RewardFlyView, RewardFlyViewBase, UICamHolder, SkipButton, IconImg, NameText, QualityText, DescText,
                   CountText)
    HANDLERS(RewardFlyView, OnClick, OnClickSkip)

private:
    void OnParentDestroy() override;

    RewardFlyViewShowParam _reward;
};
