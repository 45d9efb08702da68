#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

// A card's new level: title and level pop up, the card and what has changed slide in from both sides, then the changes
// appear one after the other, and last the button that closes the view.
class PresetCardUpgradeViewAnimation : public SimplePanelAnimation {
public:
    Ref<CanvasParticles> UIParticle;
    Ref<RectTransform> TitleTextHolder, LevelTextHolder, LeftContainer, RightContainer;
    Ref<RectTransform> ItemHolder, BuffHolder, CloseButtonHolder;
    Ref<ScrollRect> ItemScrollRect;
    float DelayTime = 0.3f, ItemShowInterval = 0.15f;

    void PlayShowAnimation() override;

    RECORD_OF_BASE(PresetCardUpgradeViewAnimation, SimplePanelAnimation, UIParticle, TitleTextHolder, LevelTextHolder,
                   LeftContainer, RightContainer, ItemHolder, BuffHolder, CloseButtonHolder, ItemScrollRect, DelayTime,
                   ItemShowInterval)

private:
    Tween SlideIn(RectTransform& container, float from) const;
    Tween ShowLines(RectTransform& holder);
};
