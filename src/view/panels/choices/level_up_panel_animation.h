#pragma once

#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

// Deals the cards, and switches between the page with the choice and the page with the confirmation.
class LevelUpPanelAnimation : public SimplePanelAnimation {
public:
    // An image that is shown before the panel's content.
    struct OpenningModule {
        bool active = false;
        Ref<CanvasGroup> openningCanvasGroup, contentCanvasGroup;
        float fadeDuration = 0, stayDuration = 0;
        RECORD(OpenningModule, active, openningCanvasGroup, contentCanvasGroup, fadeDuration, stayDuration)
    };
    struct LevelUpPanelModule {
        Ref<Object> itemHolder;  // The cards' parent. Each card's UIAnimator plays "Born".
        Ref<CanvasGroup> itemCanvasGroup, titleCanvasGroup;
        Ref<CanvasGroup> paidCanvasGroup, p1CanvasGroup, p2CanvasGroup;  // The price and the two pages. May be null.
        float p1FadeInDuration = 0.2f, p1FadeOutDuration = 0.2f, p2FadeInDuration = 0.2f, p2FadeOutDuration = 0.2f;
        Ref<CanvasParticles> confirmParticle;
        float confirmDuration = 0.1f;
        float deathDelay = 0.3f;  // In seconds. After a card is taken, the panel stays visible this much longer.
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
    void PlayShowAnimation() override;      // Shows the cards, once the panel has opened.
    void PlaySpecialAnimation1() override;  // Returns from the confirmation to the choice.
    void PlaySpecialAnimation2() override;  // Turns to the page of the confirmation.
    void PlayInteractAnimation() override;  // Plays when a card is taken.

    RECORD_OF_BASE(LevelUpPanelAnimation, SimplePanelAnimation, openningModule, levelUpPanelModule, roleModule)

private:
    void ShowCards();
    void TurnPage(CanvasGroup& page, bool shown, float seconds) const;
    Tween MoveRole(float x) const;

    bool _isBornComplete = false, _isShowWanted = false;
};
