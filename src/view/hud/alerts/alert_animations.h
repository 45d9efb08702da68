#pragma once

#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/widgets/canvas_particles.h"

// A banner that unrolls, then shows its text.
class EnemyAttackAlterPanelAnimation : public UIAnimation {
public:
    Ref<CanvasParticles> particle;
    Ref<CanvasGroup> canvas;
    Ref<RectTransform> bg;
    Ref<Graphic> text;
    float showDuration = 0.2f, showDelay = 0;
    Vector3 fontBornScale = {1, 1, 1};
    float fontBornDelay = 0.2f, dieDuration = 0.2f;

    void PlayBornAnimation() override;
    void PlayDeathAnimation() override;

    RECORD_OF_BASE(EnemyAttackAlterPanelAnimation, UIAnimation, particle, canvas, bg, text, showDuration, showDelay,
                   fontBornScale, fontBornDelay, dieDuration)
};

// Lights up an enemy hint: PlaySpecialAnimation1 when enemies approach, PlaySpecialAnimation2 when they attack.
class EnemyAttackHintAnimation : public UIAnimation {
public:
    Ref<Image> whiteCover;
    float bornDuration = 0.3f;
    Color approachingColor, warningColor;
    float approachingInterval = 0.8f, warningInterval = 0.35f;

    void PlayBornAnimation() override;
    void PlaySpecialAnimation1() override { Pulse(approachingColor, approachingInterval); }
    void PlaySpecialAnimation2() override { Pulse(warningColor, warningInterval); }

    RECORD_OF_BASE(EnemyAttackHintAnimation, UIAnimation, whiteCover, bornDuration, approachingColor, warningColor,
                   approachingInterval, warningInterval)

private:
    void Stop() const;
    void Pulse(Color color, float interval) const;
};

// Shrinks a mark on the map to its normal size when the mark appears.
class SignalIconAnimation : public UIAnimation {
public:
    Ref<RectTransform> IconHolder;

    Tween DoBornAnimation() override;

    RECORD_OF_BASE(SignalIconAnimation, UIAnimation, IconHolder)
};

// Makes a new line in the list of the town's issues flash. PlaySpecialAnimation1 makes it flash again.
class SeriousPromoptionItemAnimation : public UIAnimation {
public:
    struct IssueNodeModule {
        Color color;
        Vector3 localScale = {1, 1, 1};
        float scaleDuration = 0.2f, fadeDuration = 0.3f;
        EaseKind ease = EaseKind::OutCubic;
        RECORD(IssueNodeModule, color, localScale, scaleDuration, fadeDuration, ease)
    };
    Ref<Image> coverImg;
    IssueNodeModule showModule, blinkModule;

    void PlayShowAnimation() override { _show = Flash(showModule); }
    void PlaySpecialAnimation1() override;

    RECORD_OF_BASE(SeriousPromoptionItemAnimation, UIAnimation, coverImg, showModule, blinkModule)

private:
    struct Tweening {
        Tween scale, color;
    };
    Tweening Flash(const IssueNodeModule& module) const;

    Tweening _show;
};
