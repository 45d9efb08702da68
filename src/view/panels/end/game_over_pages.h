#pragma once

#include <cstdint>
#include <optional>

#include "engine/ui/controls/button.h"
#include "online/player/results/match_results.h"
#include "view/panels/end/game_over_content_item.h"

// The common part of the panels at the end of a match and of an endless run. Shows the score and then the rewards once
// the backend has the result. If the result can't be sent now, it is kept on the disk, if possible.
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

    // Sends the result and shows the backend's answer. Without a result there is no reward, and `whyNone` is shown.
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

    void ShowFailure(std::string_view text, bool canRetry);
    void AddLine(const ScoreUnit& line, std::optional<size_t> place);
    void ShowPlayers(const std::vector<PlayerScore>& players) const;
    std::optional<size_t> PlaceOfPlayer(const OnGameEndReply& reply) const;
    bool IsEndless() const { return _result && _result->endlessRun; }

    void OnAnimAddBattleExp(BattleExpIconArg icon);
    void AddBattlePassExp();

    std::optional<GameEndResult> _result;
    std::optional<GeneralReward> _scoreReward;
    int _battlePassExp = 0;  // The points whose icons have arrived.
};

// The first function shows the local player's hero in the running match, the second the hero with this id.
void ShowHeroPortrait(Image& image, bool isBeaten = false);
void ShowPortraitOf(int heroId, Image& image, bool isBeaten = false);
