/*
 * Reveals the old and the new rewards at the same time and keeps the continue button locked until
 * the slower reveal has ended.
 */
#include "view/ui/widgets/dialogs/box_reward_change_view_animation.h"

#include <algorithm>

void BoxRewardChangeViewAnimation::PlayShowAnimation() {
    SimplePanelAnimation::PlayBornAnimation();
    // The items wait for the panel's own birth, on top of the delay already set.
    startDelay += GetBornAnimDuration();
    const auto reveal = [this](const Ref<RectTransform>& holder, const char* clip) {
        return ShowItemsSequentiallyByAnimator(holder->GetObject(), startDelay, itemInterval, clip, true).Length();
    };
    // Lengths of 1.5 and 0.9 seconds lock the button for 1.5.
    const float seconds = std::max(reveal(OriginHolder, "ChangeOut"), reveal(ChangedHolder, "ChangeIn"));
    AllowToGoOn(false);
    GetTweens().After(*this, seconds, [this] { AllowToGoOn(true); }).Unscaled();
}

void BoxRewardChangeViewAnimation::AllowToGoOn(bool allowed) const {
    ContinueButton->interactable = allowed;
    ContinueText->GetObject().SetActive(allowed);
}
