#pragma once

#include <cstdint>
#include <optional>

#include "engine/ui/controls/button.h"
#include "online/player/results/match_results.h"
#include "view/panels/end/game_over_content_item.h"

// If the server has not answered by then, the player can leave without the result.
inline constexpr float SecondsUntilLeave = 5;

// Shows the score and then the rewards at the end of a match or an endless run.
class GameOverPages : public Component {
public:
    Ref<Label> titleText;
    Ref<Image> HeroImg;
    Ref<Object> scorePanelTrans, contentHolder;
    Ref<GameOverContentItem> totalScoreItem;
    Ref<Button> scoreConfirmBtn, retryBtn, leaveBtn;
    Ref<Label> waitingText;
    Ref<Label> playersText;  // Null in the panel of an endless run.
    Ref<RectTransform> BattlePassHolder;
    Ref<Label> BattlePassCount;
    Ref<Object> rewardPanelTrans, rewardItemHolder, EmptyRewardTab;

    // Sends the result and shows the answer. Without a result, shows `whyNone` instead.
    void Begin(std::optional<GameEndResult> result, std::string_view whyNone = {});
    Task<> UploadScore();
    void ShowScore(const OnGameEndReply& reply);

    Event<GeneralReward> onRewardsShown;
    Event<> onLeave;

    void OnScorePanelConfirmBtnClicked();
    void OnRewardPanelConfirmBtnClicked() { onLeave.Raise(); }
    void OnHideUICanvasBtnClicked();

    RECORD(GameOverPages, titleText, HeroImg, scorePanelTrans, contentHolder, totalScoreItem, scoreConfirmBtn, retryBtn,
           leaveBtn, waitingText, playersText, BattlePassHolder, BattlePassCount, rewardPanelTrans, rewardItemHolder,
           EmptyRewardTab)
    HANDLERS(GameOverPages, OnHideUICanvasBtnClicked, OnRewardPanelConfirmBtnClicked, OnScorePanelConfirmBtnClicked)

private:
    void Created() override;
    void Destroyed() override;

    void OfferToLeave() const;
    void ShowFailure(std::string_view text, bool canRetry);
    void AddLine(const ScoreUnit& line, std::optional<size_t> place);
    void ShowPlayers(const std::vector<PlayerScore>& players) const;
    std::optional<size_t> PlaceOfPlayer(const OnGameEndReply& reply) const;
    bool IsEndless() const { return _result && _result->endlessRun; }

    void OnAnimAddBattleExp(BattleExpIconArg icon);
    void AddBattlePassExp();

    std::optional<GameEndResult> _result;
    std::optional<GeneralReward> _scoreReward;
    int _battlePassExp = 0;  // The pass experience shown so far: 1 for each icon that has arrived.
};

void ShowHeroPortrait(Image& image, bool isBeaten = false);  // Shows the local player's hero.
void ShowPortraitOf(int heroId, Image& image, bool isBeaten = false);
