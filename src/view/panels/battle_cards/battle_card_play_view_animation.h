#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

class BattleCardPlayViewAnimation : public SimplePanelAnimation {
public:
    float AnimStartDelay = 0.1f;
    Ref<RectTransform> OpeningImg;
    Ref<Label> OpeningText;
    Ref<RectTransform> PlayingCard, OpponentCard, PlayingEmptyCard, OpponentEmptyCard;
    Ref<CanvasParticles> HitPs, CounterPs, BannedPs;

    Tween PlayCardBornAnimation();

    // Lets `card` strike `target`, a player's portrait. If `target` is null, the card is banned instead.
    // `counter` is the card that counters `card`, or null.
    Tween PlayCardEffectAnimation(RectTransform& card, Ref<RectTransform> target, Label& text,
                                  Ref<RectTransform> counter);

    RECORD_OF_BASE(BattleCardPlayViewAnimation, SimplePanelAnimation, AnimStartDelay, OpeningImg, OpeningText,
                   PlayingCard, OpponentCard, PlayingEmptyCard, OpponentEmptyCard, HitPs, CounterPs, BannedPs)

private:
    Tween SlideIn(RectTransform& back, float from) const;
    Tween Shake(RectTransform& element, float seconds, float jolts) const;
    void PlayAt(const Ref<CanvasParticles>& particles, const RectTransform& element) const;
    void BeCountered(const TweenSequence& effect, RectTransform& card, bool isBanned, Label& text,
                     RectTransform& counter);
    void Strike(const TweenSequence& effect, RectTransform& card, RectTransform& target);
    void PlaySound(const char* key) const;
};
