/*
 * Adds two behaviours to the speaker's animation: a bubble that pops when the player interacts,
 * and two special animations that close the panel behind a transition.
 */
#pragma once

#include "view/panels/dialogs/speaker_panel_animation.h"

class DialogPanelAnimation : public SpeakerPanelAnimation {
public:
    void PlayInteractAnimation() override;
};

// Closes the last panel of a lesson behind clouds or a black curtain.
class GuideFinishPanelAnimation : public DialogPanelAnimation {
public:
    // Both stay inactive from creation until LeaveBehind switches one of them on.
    Ref<Object> cloudTransistion, blackTransistion;

    void PlaySpecialAnimation1() override { LeaveBehind(cloudTransistion); }
    void PlaySpecialAnimation2() override { LeaveBehind(blackTransistion); }
    bool IsReferenceValid() const override;

    RECORD_OF_BASE(GuideFinishPanelAnimation, DialogPanelAnimation, cloudTransistion, blackTransistion)

private:
    void Created() override;
    void LeaveBehind(const Ref<Object>& transition);
};
