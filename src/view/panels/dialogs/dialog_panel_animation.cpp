/*
 * Makes the speech bubble pop again on each interaction, and ends a lesson by switching on a
 * transition object before the panel's closing animation.
 */
#include "view/panels/dialogs/dialog_panel_animation.h"

void DialogPanelAnimation::PlayInteractAnimation() {
    if (CheckReferences()) PopBubble();
}

void GuideFinishPanelAnimation::Created() {
    for (const Ref<Object>& transition : {cloudTransistion, blackTransistion}) {
        // The references are not validated yet at this point, so either may be null.
        if (transition) transition->SetActive(false);
    }
}

bool GuideFinishPanelAnimation::IsReferenceValid() const {
    return cloudTransistion && blackTransistion && DialogPanelAnimation::IsReferenceValid();
}

void GuideFinishPanelAnimation::LeaveBehind(const Ref<Object>& transition) {
    if (!CheckReferences()) return;
    transition->SetActive(true);
    PlayDeathAnimation();
}
