/*
 * Holds the settings and references for a swaying speaker and a turning bubble. Derived animations
 * decide when the bubble moves, while the sway starts by itself after the opening.
 */
#pragma once

#include "view/ui/framework/animation/complex_panel_animation.h"

// Animates a panel with a speaker and his speech bubble.
class SpeakerPanelAnimation : public ComplexPanelAnimation {
public:
    struct RoleModule {
        Ref<RectTransform> rectTransform;
        // Seconds for one direction; the way back takes as long again.
        float bounceInterval = 0.4f;
        Vector3 bounceScale = {1.05f, 0.95f, 1};
        EaseKind bounceEase = EaseKind::InOutCirc;
        float rotateInterval = 0.8f;
        // The role swings between the negative of this turn and the turn itself.
        Vector3 rotateEuler = {0, 0, 5};
        EaseKind rotateEase = EaseKind::InOutQuad;
        RECORD(RoleModule, rectTransform, bounceInterval, bounceScale, bounceEase, rotateInterval, rotateEuler,
               rotateEase)
    };
    struct BubbleModule {
        Ref<RectTransform> rectTransform;
        Ref<CanvasGroup> canvasGroup;
        // PopBubble starts at this turn and ends upright; HideBubble goes on to its negative.
        Vector3 euler = {0, 0, 30};
        EaseKind ease = EaseKind::OutCubic;
        float duration = 0.2f;
        RECORD(BubbleModule, rectTransform, canvasGroup, euler, ease, duration)
    };

    RoleModule roleModule;
    BubbleModule bubbleModule;

    void PlayBornAnimation() override;
    bool IsReferenceValid() const override;

    RECORD_OF_BASE(SpeakerPanelAnimation, ComplexPanelAnimation, roleModule, bubbleModule)

protected:
    void PopBubble() const;
    void HideBubble() const;

private:
    void Sway() const;
    void CompleteBubble() const;
};
