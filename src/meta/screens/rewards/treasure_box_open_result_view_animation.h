/*
 * Declares the animations for the result of an opened treasure box. The two special animations
 * share AnnounceTitle and differ in the scale from which the title shrinks to its normal size.
 */
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/simple_panel_animation.h"

class TreasureBoxOpenResultViewAnimation : public SimplePanelAnimation {
public:
    Ref<Button> ClickButton;
    Ref<Label> ContinueText, TitleText;
    Ref<Object> ItemContainer;
    // In seconds: the pause after each item, and the one before the first.
    float ItemShowInterval = 0.15f, ItemShowDelay = 0.2f;
    float QualityAnimDuration = 0.3f;

    void PlayShowAnimation() override;  // Ignores taps until all rewards are shown.

    void PlaySpecialAnimation1() override { AnnounceTitle(1.2f); }
    void PlaySpecialAnimation2() override { AnnounceTitle(2.5f); }  // After the box's quality has changed.

    RECORD_OF_BASE(TreasureBoxOpenResultViewAnimation, SimplePanelAnimation, ClickButton, ContinueText, TitleText,
                   ItemContainer, ItemShowInterval, ItemShowDelay, QualityAnimDuration)

private:
    void AnnounceTitle(float startScale);

    // Kept so that a new announcement can stop the one still running, which would otherwise change
    // the same scale and colour.
    TweenSequence _title;
};
