#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/simple_panel_animation.h"

// Not used by the game yet. Replaces a treasure box's rewards one by one. Invisible until PlayShowAnimation.
class BoxRewardChangeViewAnimation : public SimplePanelAnimation {
public:
    Ref<RectTransform> OriginHolder, ChangedHolder;
    Ref<Button> ContinueButton;
    Ref<Label> ContinueText;
    float startDelay = 0, itemInterval = 0;

    void PlayBornAnimation() override { canvasGroup->alpha = 0; }
    void PlayShowAnimation() override;
    void AddBornDelay(float delay) { bornBasicModule.delay += delay; }

    RECORD_OF_BASE(BoxRewardChangeViewAnimation, SimplePanelAnimation, OriginHolder, ChangedHolder, ContinueButton,
                   ContinueText, startDelay, itemInterval)

private:
    void AllowToGoOn(bool allowed) const;
};
