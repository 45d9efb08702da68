/*
 * Declares the animation for the result of a card upgrade. PlayShowAnimation builds the sequence,
 * and the two helpers each return a tween for it.
 */
#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

class PresetCardUpgradeViewAnimation : public SimplePanelAnimation {
public:
    /* May be null. The sequence then runs without particles. */
    Ref<CanvasParticles> UIParticle;
    Ref<RectTransform> TitleTextHolder, LevelTextHolder, LeftContainer, RightContainer;
    Ref<RectTransform> ItemHolder, BuffHolder, CloseButtonHolder;
    Ref<ScrollRect> ItemScrollRect;
    /* In seconds. ItemShowInterval is used between rows, and also as the pause between the lines
       and the buffs. */
    float DelayTime = 0.3f, ItemShowInterval = 0.15f;

    void PlayShowAnimation() override;

    RECORD_OF_BASE(PresetCardUpgradeViewAnimation, SimplePanelAnimation, UIParticle, TitleTextHolder, LevelTextHolder,
                   LeftContainer, RightContainer, ItemHolder, BuffHolder, CloseButtonHolder, ItemScrollRect, DelayTime,
                   ItemShowInterval)

private:
    Tween SlideIn(RectTransform& container, float from) const;
    Tween ShowLines(RectTransform& holder);
};
