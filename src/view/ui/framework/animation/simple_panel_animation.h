#pragma once

#include "view/ui/framework/animation/ui_animation.h"

// Fades a panel in while its container grows, scales or slides. Closing does the reverse.
class SimplePanelAnimation : public UIAnimation {
public:
    // How the container looks before it appears, or after it has disappeared.
    struct BasicModule {
        Vector2 sizeDeltaScale = {1, 1}, transformScale = {1, 1}, offset;
        float delay = 0;
        float duration = 0;  // 0 for no animation.
        EaseKind ease = EaseKind::OutCubic;
        RECORD(BasicModule, sizeDeltaScale, transformScale, offset, delay, duration, ease)
    };

    Ref<RectTransform> animContainer;
    Ref<CanvasGroup> canvasGroup;
    std::vector<Ref<Image>> blackedges;
    bool interactableWhenBorn = false;
    BasicModule bornBasicModule, deathBasicModule;

    void PlayBornAnimation() override { DoBornAnimation(); }
    Tween DoBornAnimation() override;
    void PlayDeathAnimation() override;

    virtual bool IsReferenceValid() const;
    virtual float GetBornAnimDuration() const { return bornBasicModule.duration + bornBasicModule.delay; }

    RECORD_OF_BASE(SimplePanelAnimation, UIAnimation, animContainer, canvasGroup, blackedges, interactableWhenBorn,
                   bornBasicModule, deathBasicModule)

private:
    struct Pose {
        Vector2 sizeDelta, position;
        Vector3 scale;
    };

    void Destroyed() override { _bornSequence.Complete(); }  // Runs the callbacks that wait for the animation's end.

    Pose CurrentPose() const;
    Pose Away(const BasicModule& module) const;
    TweenSequence Towards(const Pose& pose, float shown, const BasicModule& module) const;

    TweenSequence _bornSequence, _dieSequence;
};
