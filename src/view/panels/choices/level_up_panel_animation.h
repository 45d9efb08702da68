#pragma once

#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

// Deals a hand of cards while a figure looks in from the side, and turns between the page on which the player chooses
// and that on which he confirms.
class LevelUpPanelAnimation : public SimplePanelAnimation {
public:
    // A card that is shown before everything else.
    struct OpenningModule {
        bool active = false;
        Ref<CanvasGroup> openningCanvasGroup, contentCanvasGroup;
        float fadeDuration = 0, stayDuration = 0;
        RECORD(OpenningModule, active, openningCanvasGroup, contentCanvasGroup, fadeDuration, stayDuration)
    };
    struct LevelUpPanelModule {
        Ref<Object> itemHolder;  // Their UIAnimator plays "Born".
        Ref<CanvasGroup> itemCanvasGroup, titleCanvasGroup;
        Ref<CanvasGroup> paidCanvasGroup, p1CanvasGroup, p2CanvasGroup;  // May be missing: the price and the two pages.
        float p1FadeInDuration = 0.2f, p1FadeOutDuration = 0.2f, p2FadeInDuration = 0.2f, p2FadeOutDuration = 0.2f;
        Ref<CanvasParticles> confirmParticle;
        float confirmDuration = 0.1f;
        float deathDelay = 0.3f;  // The panel stays so much longer when a card was taken.
        RECORD(LevelUpPanelModule, itemHolder, itemCanvasGroup, titleCanvasGroup, paidCanvasGroup, p1CanvasGroup,
               p2CanvasGroup, p1FadeInDuration, p1FadeOutDuration, p2FadeInDuration, p2FadeOutDuration, confirmParticle,
               confirmDuration, deathDelay)
    };
    struct RoleModule {
        Ref<Image> roleImage;
        float duration = 0, moveDistance = 0;
        RECORD(RoleModule, roleImage, duration, moveDistance)
    };

    OpenningModule openningModule;
    LevelUpPanelModule levelUpPanelModule;
    RoleModule roleModule;

    void PlayBornAnimation() override;
    void PlayShowAnimation() override;      // The cards, as soon as the panel is there.
    void PlaySpecialAnimation1() override;  // To the page of the choice.
    void PlaySpecialAnimation2() override;  // To that of the confirmation.
    void PlayInteractAnimation() override;  // A card is taken.

    RECORD_OF_BASE(LevelUpPanelAnimation, SimplePanelAnimation, openningModule, levelUpPanelModule, roleModule)

private:
    void ShowCards();
    void TurnPage(CanvasGroup& page, bool shown, float seconds) const;
    Tween MoveRole(float x) const;

    bool _isBornComplete = false, _isShowWanted = false;
};
