#pragma once

#include "view/ui/framework/animation/ui_animation.h"

class LevelUpTabAnimation : public UIAnimation {
public:
    Ref<RectTransform> container;
    Vector2 startSizeDelta = {0.5f, 1};  // The container's scale at the start of PlayBornAnimation.
    Ref<RectTransform> selectedTab;      // Marks the tab while it is selected.
    Ref<Image> confirmTab;               // Flashes when the player confirms the tab.
    Vector3 confirmStartScale = {0, 1, 1}, confirmEndScale = {2, 1, 1};

    void PlayBornAnimation() override;
    void PlayInteractAnimation() override;
    void PlaySpecialAnimation1() override;  // Plays when the tab is selected.
    void PlaySpecialAnimation2() override;  // Plays when the tab is deselected.

    RECORD_OF_BASE(LevelUpTabAnimation, UIAnimation, container, startSizeDelta, selectedTab, confirmTab,
                   confirmStartScale, confirmEndScale)

private:
    void UnfoldMark(bool shown) const;
    void Spring(float startScale) const;
};
