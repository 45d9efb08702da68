#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/widgets/canvas_particles.h"

class GameOverContentItem;

class GameOverPanelAnimation : public SimplePanelAnimation {
public:
    std::vector<Ref<CanvasParticles>> UIParticles;
    Ref<Object> contentHolder;
    Ref<RectTransform> ScoreBtnHolder;
    Ref<RectTransform> waitingMark;  // May be null.
    Ref<GameOverContentItem> totalScoreItem;
    Ref<ScrollRect> ScoreScrollRect;
    Ref<Object> rewardHolder;
    Ref<RectTransform> RewardBtnHolder;

    void PlayBornAnimation() override {}
    Tween DoShowAnimation() override;
    void PlaySpecialAnimation1() override;  // Shows the score, once the panel has opened.
    void PlaySpecialAnimation2() override;  // Shows the rewards.

    RECORD_OF_BASE(GameOverPanelAnimation, SimplePanelAnimation, UIParticles, contentHolder, ScoreBtnHolder,
                   waitingMark, totalScoreItem, ScoreScrollRect, rewardHolder, RewardBtnHolder)

private:
    void CountScore();
    void AddToSum(const GameOverContentItem& line) const;

    bool _isShowing = false, _isScoreWanted = false;
};
