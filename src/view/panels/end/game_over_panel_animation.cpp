#include "view/panels/end/game_over_panel_animation.h"

#include "engine/ui/core/ui_tweens.h"
#include "view/panels/end/game_over_content_item.h"
#include "view/ui/widgets/items/treasure_box_reward_item.h"

namespace {

constexpr float ItemShowDelay = 0.3f, ItemShowInterval = 0.2f;  // Items are score lines and rewards.
constexpr float ButtonSeconds = 0.2f, ScrollSeconds = 0.1f;

}  // namespace

Tween GameOverPanelAnimation::DoShowAnimation() {
    const Tween born = DoBornAnimation();
    return born.OnComplete([this] {
        _isShowing = true;
        for (const Ref<CanvasParticles>& particles : UIParticles) {
            if (particles->GetObject().IsActive()) particles->Play();
        }
        if (_isScoreWanted) CountScore();
    });
}

void GameOverPanelAnimation::PlaySpecialAnimation1() {
    if (waitingMark) waitingMark->GetObject().SetLocalScale({1, 1, 1});
    for (const auto& line : contentHolder->GetAllWithin<GameOverContentItem>()) line->GetObject().SetActive(false);
    ScoreBtnHolder->GetObject().SetLocalScale({});
    _isScoreWanted = true;
    if (_isShowing) CountScore();
}

void GameOverPanelAnimation::CountScore() {
    const TweenSequence score = NewSequence().Interval(ItemShowDelay);
    if (waitingMark) score.Append(UiTweens::Scale(*waitingMark, 0, ButtonSeconds));
    for (const auto& line : contentHolder->GetAllWithin<GameOverContentItem>()) {
        score.Call([this, line] { AddToSum(*line); });
        score.Append(line->DoShowItemAnimation()).Interval(ItemShowInterval);
    }
    score.Append(totalScoreItem->DoShowResultAnimation());
    score.Append(UiTweens::Scale(*ScoreBtnHolder, 1, ButtonSeconds).Eased(EaseKind::OutCubic));
}

void GameOverPanelAnimation::AddToSum(const GameOverContentItem& line) const {
    line.GetObject().SetActive(true);
    totalScoreItem->Add(line.GetBaseScore(), line.GetMultiplier(), true);
    ScoreScrollRect->ScrollTo({0, 0}, ScrollSeconds);
}

void GameOverPanelAnimation::PlaySpecialAnimation2() {
    float delay = ItemShowDelay;
    for (const auto& reward : rewardHolder->GetAllWithin<TreasureBoxRewardItem>()) {
        if (!reward->GetObject().IsActive()) continue;
        reward->GetObject().SetActive(false);
        const auto show = [reward] {
            if (!reward) return;
            reward->GetObject().SetActive(true);
            reward->OnReward();
        };
        GetTweens().After(*this, delay, show).Unscaled();
        delay += ItemShowInterval;
    }
    RewardBtnHolder->GetObject().SetLocalScale({});
    UiTweens::Scale(*RewardBtnHolder, 1, ButtonSeconds).Eased(EaseKind::OutCubic).Delay(delay);
}
