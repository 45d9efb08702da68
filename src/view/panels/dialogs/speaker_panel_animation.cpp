/*
 * Brings a speaker and his speech bubble to life. Once the panel's opening animation is over, the
 * speaker squashes and swings endlessly. The bubble can pop in or turn away, and both movements
 * first complete whatever still runs on it. PopBubble and HideBubble use their references
 * unchecked, so callers validate them first.
 */
#include "view/panels/dialogs/speaker_panel_animation.h"

#include "engine/ui/core/ui_tweens.h"

void SpeakerPanelAnimation::PlayBornAnimation() {
    ComplexPanelAnimation::PlayBornAnimation();
    // Waits for the opening to end, since Sway completes the role's running tweens. Unscaled time
    // lets the wait pass even while the game is paused.
    if (IsReferenceValid()) GetTweens().After(*this, GetBornAnimDuration(), [this] { Sway(); }).Unscaled();
}

bool SpeakerPanelAnimation::IsReferenceValid() const {
    return roleModule.rectTransform && bubbleModule.rectTransform && bubbleModule.canvasGroup &&
           ComplexPanelAnimation::IsReferenceValid();
}

void SpeakerPanelAnimation::Sway() const {
    const RoleModule& module = roleModule;
    RectTransform& role = *module.rectTransform;
    const float half = module.rotateInterval / 2;
    GetTweens().Complete(role);
    UiTweens::Scale(role, module.bounceScale, module.bounceInterval)
        .Eased(module.bounceEase)
        .Loops(Endless, Loop::Yoyo);
    // A half swing leads to one edge, from where the loop runs edge to edge. By default the role
    // reaches -5 after 0.4 s, then takes 0.8 s to +5 and returns.
    UiTweens::Turn(role, module.rotateEuler * -1, half).Eased(module.rotateEase);
    UiTweens::Turn(role, module.rotateEuler, module.rotateInterval)
        .Delay(half)
        .Eased(module.rotateEase)
        .Loops(Endless, Loop::Yoyo);
}

void SpeakerPanelAnimation::PopBubble() const {
    const BubbleModule& bubble = bubbleModule;
    CompleteBubble();
    bubble.rectTransform->GetObject().SetLocalRotation(Quaternion::FromEuler(bubble.euler));
    UiTweens::Turn(*bubble.rectTransform, {}, bubble.duration).Eased(bubble.ease);
    FadeInCanvasGroup(*bubble.canvasGroup, bubble.duration, 0, 0, 1);
}

void SpeakerPanelAnimation::HideBubble() const {
    const BubbleModule& bubble = bubbleModule;
    CompleteBubble();
    UiTweens::Turn(*bubble.rectTransform, bubble.euler * -1, bubble.duration).Eased(bubble.ease);
    UiTweens::Fade(*bubble.canvasGroup, 0, bubble.duration);
}

void SpeakerPanelAnimation::CompleteBubble() const {
    GetTweens().Complete(*bubbleModule.rectTransform);
    GetTweens().Complete(*bubbleModule.canvasGroup);
}
