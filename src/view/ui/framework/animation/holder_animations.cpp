/*
 * Moves, scales and fades a holder as it appears and leaves. SlidingHolderAnimation supplies the
 * slide, and its subclasses add the fade, the input switches and the handling of tweens still
 * running. The holder's position is the only record of where it rests, so slides are computed from
 * the place it has at the call.
 */
#include "view/ui/framework/animation/holder_animations.h"

#include "engine/ui/core/ui_tweens.h"

void SlidingHolderAnimation::SlideIn(Vector2 rest) const {
    holder->SetAnchoredPosition(rest + offset);
    UiTweens::MoveAnchored(*holder, rest, showAnimDuration).Eased(showAnimEase);
}

void SlidingHolderAnimation::SlideOut() const {
    // With an offset of (0, 100) and isConsistentDirection, a holder enters from 100 above its
    // rest and leaves to 100 below it.
    UiTweens::MoveAnchored(*holder, holder->AnchoredPosition() + WayOut(), hideAnimDuration).Eased(hideAnimEase);
}

void SimpleBornDeathUIAnimation::PlayBornAnimation() {
    KillTweens();
    SlideIn(holder->AnchoredPosition());
    FadeInWithScale(*holder, showAnimDuration, 0, bornScale, holder->GetObject().LocalScale(), showAnimEase);
    FadeInCanvasGroup(*holderCanvasGroup, showAnimDuration, 0, 0, 1);
    holderCanvasGroup->interactable = holderCanvasGroup->blocksRaycasts = true;
}

void SimpleBornDeathUIAnimation::PlayDeathAnimation() {
    KillTweens();
    SlideOut();
    UiTweens::Scale(*holder, deathScale, hideAnimDuration).Eased(hideAnimEase);
    UiTweens::Fade(*holderCanvasGroup, 0, hideAnimDuration);
    holderCanvasGroup->blocksRaycasts = false;
}

void SimpleBornDeathUIAnimation::KillTweens() const {
    // Also runs on destruction, when a reference may be empty.
    if (holder) GetTweens().Kill(*holder);
    if (holderCanvasGroup) GetTweens().Kill(*holderCanvasGroup);
}

void SimpleShowHideUIAnimation::PlayShowAnimation() {
    if (!Become(true)) return;
    // Hiding moved the holder by WayOut, so subtracting it gives the rest position back: from -100
    // with a WayOut of -100, the rest is 0.
    SlideIn(holder->AnchoredPosition() - WayOut());
    UiTweens::Fade(*holderCanvasGroup, 1, showAnimDuration).Eased(showAnimEase);
}

void SimpleShowHideUIAnimation::PlayHideAnimation() {
    if (!Become(false)) return;
    SlideOut();
    UiTweens::Fade(*holderCanvasGroup, 0, hideAnimDuration).Eased(hideAnimEase);
}

// Returns false if the holder is already in that state.
bool SimpleShowHideUIAnimation::Become(bool showing) {
    if (_isShowing == showing) return false;
    _isShowing = holderCanvasGroup->interactable = holderCanvasGroup->blocksRaycasts = showing;
    // Finishes a slide still under way, so that the position is exact when the next slide is
    // computed from it. Quick toggling would otherwise shift the rest position.
    GetTweens().Complete(*holder);
    GetTweens().Complete(*holderCanvasGroup);
    return true;
}

void BuildingOperationViewAnimation::PlayBornAnimation() {
    FadeInCanvasGroup(*canvasGroup, bornAnimNeedTime, 0, 0, 1);
    // OutBack overshoots the goal, which is the scale at the call, and then settles on it.
    FadeInWithScale(*rectTransform, bornAnimNeedTime, 0, bornAnimScale, rectTransform->GetObject().LocalScale(),
                    EaseKind::OutBack);
}

void BuildingOperationViewAnimation::PlayDeathAnimation() {
    UiTweens::Fade(*canvasGroup, 0, deathAnimNeedTime);
    UiTweens::Scale(*rectTransform, deathAnimScale, deathAnimNeedTime).Eased(EaseKind::OutCubic);
}
