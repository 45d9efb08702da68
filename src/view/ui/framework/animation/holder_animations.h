#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// Slides and fades its holder in from `offset`, and out again.
class SlidingHolderAnimation : public UIAnimation {
public:
    Ref<RectTransform> holder;
    Ref<CanvasGroup> holderCanvasGroup;
    Vector2 offset;
    bool isConsistentDirection = false;  // Leaves on the side opposite to `offset`.
    float showAnimDuration = 0, hideAnimDuration = 0;
    EaseKind showAnimEase = EaseKind::Unset, hideAnimEase = EaseKind::Unset;

    RECORD_OF_BASE(SlidingHolderAnimation, UIAnimation, holder, holderCanvasGroup, offset, isConsistentDirection,
                   showAnimDuration, showAnimEase, hideAnimDuration, hideAnimEase)

protected:
    Vector2 WayOut() const { return isConsistentDirection ? -offset : offset; }
    void SlideIn(Vector2 rest) const;
    void SlideOut() const;
};

// Not used by the game yet. Slides in when its screen opens, and out when the screen closes.
class SimpleBornDeathUIAnimation : public SlidingHolderAnimation {
public:
    Vector3 bornScale = {1, 1, 1}, deathScale = {1, 1, 1};

    void PlayBornAnimation() override;
    void PlayDeathAnimation() override;

    RECORD_OF_BASE(SimpleBornDeathUIAnimation, SlidingHolderAnimation, bornScale, deathScale)

private:
    void Destroyed() override { KillTweens(); }
    void KillTweens() const;
};

// Slides its holder out to hide it, and back in to show it. The holder begins shown.
class SimpleShowHideUIAnimation : public SlidingHolderAnimation {
public:
    void PlayShowAnimation() override;
    void PlayHideAnimation() override;

private:
    bool Become(bool showing);

    bool _isShowing = true;
};

class BuildingOperationViewAnimation : public UIAnimation {
public:
    Ref<RectTransform> rectTransform;
    Ref<CanvasGroup> canvasGroup;
    Vector3 bornAnimScale = {1, 1, 1}, deathAnimScale = {1, 1, 1};
    float bornAnimNeedTime = 0.15f, deathAnimNeedTime = 0.15f;

    void PlayBornAnimation() override;
    void PlayDeathAnimation() override;

    RECORD_OF_BASE(BuildingOperationViewAnimation, UIAnimation, rectTransform, canvasGroup, bornAnimScale,
                   bornAnimNeedTime, deathAnimScale, deathAnimNeedTime)
};
