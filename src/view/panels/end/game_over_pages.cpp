#include "view/panels/end/game_over_pages.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "online/player/match_player.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/score_texts.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/items/treasure_box_reward_item.h"

namespace {

void SetShown(Object& page, bool shown) { page.SetLocalScale(shown ? Vector3{1, 1, 1} : Vector3{}); }

}  // namespace

void GameOverPages::Created() {
    SetShown(*scorePanelTrans, true);
    SetShown(*rewardPanelTrans, false);
    scoreConfirmBtn->interactable = false;
    retryBtn->onClick.Listen(*this, [this] { UploadScore(); });
    GetScope().Need<EventBus>().Listen<ANIM_ADD_BATTLE_EXP>(
        *this, [this](const BattleExpIconArg& icon) { OnAnimAddBattleExp(icon); });
}

// Tries once more to keep a result that is not safe yet: the disk may have room now.
void GameOverPages::Destroyed() {
    if (!_result || _result->isSafe) return;
    if (auto* results = PlayerScope(GetScope()).Find<MatchResults>()) results->Keep(*_result);
}

void GameOverPages::Begin(std::optional<GameEndResult> result, std::string_view whyNone) {
    _result = std::move(result);
    const auto* match = GetScope().Find<MatchView>();
    if (!IsEndless()) ShowHeroPortrait(*HeroImg, match && !match->Read<MatchEnd>().IsGameWin());
    if (_result)
        UploadScore();
    else
        ShowFailure(whyNone, false);
}

Task<> GameOverPages::UploadScore() {
    constexpr const char* Waiting = "等待记录上传中，请勿关闭游戏……";
    waitingText->SetKey(Waiting);
    scoreConfirmBtn->reason = Waiting;
    retryBtn->GetObject().SetActive(false);
    leaveBtn->GetObject().SetActive(false);
    const Tween offer =
        GetScope().Need<Tweens>().After(*this, SecondsUntilLeave, [this] { OfferToLeave(); }).Unscaled();
    CallOutcome<OnGameEndReply> answer{{}, ErrorKind::TEMPORARY_UNAVAILABLE};
    try {
        Scope& player = PlayerScope(GetScope());
        answer = co_await player.Need<MatchResults>().Send(*_result, Hints::Shown);
        _result->isSafe |= answer.Succeeded();
        if (!_result->isSafe) _result->isSafe = co_await player.Need<MatchResults>().Keep(*_result);
    } catch (const AbsentError&) {  // The player has signed out. A kept result is sent when he returns.
    }
    offer.Kill();
    if (answer.Succeeded())
        ShowScore(answer.reply);
    else if (MatchResults::IsRefused(answer.error))
        ShowFailure("这份记录没有被接受", false);
    else if (MatchResults::IsPutOff(answer.error))
        ShowFailure("服务器刚收到太多记录，请稍后重试", true);
    else
        ShowFailure(GetScope().Need<ServerUtils>().WhyNoAnswer("记录上传失败，请检查网络并重试！"), true);
}

// The server does not answer just now. A kept result reaches it later.
void GameOverPages::OfferToLeave() const { leaveBtn->GetObject().SetActive(_result->isSafe); }

void GameOverPages::ShowFailure(std::string_view text, bool canRetry) {
    const auto& texts = GetScope().Need<Localization>();
    const char* fate = _result && _result->isSafe ? "记录已保存，之后会自动上传" : "记录也没能保存，现在离开就会丢失";
    scoreConfirmBtn->reason = text;
    waitingText->SetText(texts.Translate(text) + (canRetry ? "\n" + texts.Translate(fate) : ""));
    retryBtn->GetObject().SetActive(canRetry);
    leaveBtn->GetObject().SetActive(true);
}

void GameOverPages::ShowScore(const OnGameEndReply& reply) {
    const std::optional<size_t> place = PlaceOfPlayer(reply);
    for (const ScoreUnit& line : reply.Scores) {
        if (IsScoreShown(line)) AddLine(line, place);
    }
    totalScoreItem->GetObject().SetActive(true);
    totalScoreItem->Init(GetScope().Need<Localization>().Translate("总分"), 0, 1);
    totalScoreItem->SetResult(reply.ScoreTotal);
    ShowPlayers(reply.PlayerScoreList);
    scoreConfirmBtn->interactable = true;
    leaveBtn->GetObject().SetActive(false);
    GetObject().Get<UIAnimation>()->PlaySpecialAnimation1();
    _scoreReward = reply.GeneralReward;
    waitingText->GetObject().SetActive(false);
}

void GameOverPages::AddLine(const ScoreUnit& line, std::optional<size_t> place) {
    GetScope()
        .Need<Templates>()
        .Instantiate("game_over_content_item", *contentHolder)
        ->Get<GameOverContentItem>()
        ->Init(DescribeScore(GetScope(), line, place), int(std::floor(line.Score)), line.Multipler,
               GetScope().Need<Configurator>().Get<BattleExpRulesConfig>().Find(line.Key), IsEndless());
}

// Lists the players and their scores in one line, the best player first.
void GameOverPages::ShowPlayers(const std::vector<PlayerScore>& players) const {
    const auto* match = GetScope().Find<MatchView>();
    if (!playersText || !match || players.size() < 2) return;
    std::string text;
    for (const auto& [playerId, score] : players) {
        if (!text.empty()) text += "  ·  ";
        text += ColoredNameOfPlayer(match->Read<MatchSetup>(), playerId) + " " + Miscs::NumberText(score);
    }
    playersText->SetText(text);
    playersText->GetObject().SetActive(true);
}

// The local player's place, from 1. Null for an endless run.
std::optional<size_t> GameOverPages::PlaceOfPlayer(const OnGameEndReply& reply) const {
    const auto* match = GetScope().Find<MatchView>();
    if (!match || IsEndless()) return std::nullopt;
    const auto own =
        std::ranges::find(reply.PlayerScoreList, match->Read<MatchSetup>().localPlayerId, &PlayerScore::PlayerId);
    return own == reply.PlayerScoreList.end() ? 1 : size_t(own - reply.PlayerScoreList.begin()) + 1;
}

void GameOverPages::OnScorePanelConfirmBtnClicked() {
    titleText->SetKey("获得以下奖励");
    SetShown(*scorePanelTrans, false);
    SetShown(*rewardPanelTrans, true);
    SetShown(*EmptyRewardTab, true);
    if (!_scoreReward) return;
    const size_t count = std::min(_scoreReward->ItemList.size(), _scoreReward->CountList.size());
    SetShown(*EmptyRewardTab, count == 0);
    rewardItemHolder->SetActive(count > 0);
    for (size_t i = 0; i < count; ++i) {
        auto& reward = *GetScope()
                            .Need<Templates>()
                            .Instantiate("treasure_box_reward_item", *rewardItemHolder)
                            ->Get<TreasureBoxRewardItem>();
        reward.Init({_scoreReward->ItemList[i], _scoreReward->CountList[i]});
        if (!IsEndless()) reward.ShowOpeningTime(_scoreReward->ItemList[i]);
        reward.ExplainAtTap(_scoreReward->ItemList[i]);
    }
    onRewardsShown.Raise(*_scoreReward);
    GetObject().Get<UIAnimation>()->PlaySpecialAnimation2();
}

void GameOverPages::OnHideUICanvasBtnClicked() { CanvasUtil::DoHideGameCanvas(GetScope()); }

void GameOverPages::OnAnimAddBattleExp(BattleExpIconArg icon) {
    if (scorePanelTrans->LocalScale() != Vector3{1, 1, 1}) return;
    BattlePassHolder->GetObject().SetActive(true);
    BattlePassCount->SetText("+" + std::to_string(_battlePassExp));

    auto& point = *GetScope()
                       .Need<Templates>()
                       .Instantiate("exp_flying_icon", GetScope().Need<EUIViewManager>().PanelHolder())
                       ->Get<FlyingIconScreenPosOnly>();
    point.SetIcon(GetScope().Need<PrefabManager>().GetResourceIconSprite("battle_pass_exp"));
    const Vector2 middle = GetScope().Get<CameraUtil>().ScreenSize() / 2;
    point.Init(IsEndless() ? Vector3{middle.x, middle.y, 0} : Vector3{float(icon.x), float(icon.y), 0},
               BattlePassHolder, {});
    point.OnComplete = [self = Ref(*this)] {
        if (self) self->AddBattlePassExp();
    };
}

void GameOverPages::AddBattlePassExp() { BattlePassCount->SetText("+" + std::to_string(++_battlePassExp)); }

void ShowHeroPortrait(Image& image, bool isBeaten) {
    const Scope& scope = image.GetScope();
    const auto* match = scope.Find<MatchView>();
    const LocalPlayerInfo* player =
        match ? match->Read<MatchSetup>().FindPlayer(match->Read<MatchSetup>().localPlayerId) : nullptr;
    ShowPortraitOf(player ? player->heroId : 0, image, isBeaten);
}

void ShowPortraitOf(int heroId, Image& image, bool isBeaten) {
    Scope& scope = image.GetScope();
    const HeroConfig* hero = scope.Need<Configurator>().Get<HeroConfig>().At(heroId);
    image.SetSprite(scope.Need<PrefabManager>().GetHeroPortraitSprite(hero ? hero->key : "", isBeaten));
}
