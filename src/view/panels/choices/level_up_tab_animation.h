#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// One option among others: it unfolds, and answers when it is selected, left again and taken.
class LevelUpTabAnimation : public UIAnimation {
public:
    Ref<RectTransform> container;
    Vector2 startSizeDelta = {0.5f, 1};  // So much of its size it has when it comes.
    Ref<RectTransform> selectedTab;      // The mark of a selected one.
    Ref<Image> confirmTab;               // Bursts when it is taken.
    Vector3 confirmStartScale = {0, 1, 1}, confirmEndScale = {2, 1, 1};

    void PlayBornAnimation() override;
    void PlayInteractAnimation() override;
    void PlaySpecialAnimation1() override;  // Selected
    void PlaySpecialAnimation2() override;  // and no longer.

    RECORD_OF_BASE(LevelUpTabAnimation, UIAnimation, container, startSizeDelta, selectedTab, confirmTab,
                   confirmStartScale, confirmEndScale)

private:
    void UnfoldMark(bool shown) const;
    void Spring(float startScale) const;
};
