#include "view/panels/end/game_over_panel.h"

#include <algorithm>

#include "engine/text/rich_text.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/match/data_center.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/battle_end_event.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/settings/internal_settings_panel.h"

void GameOverPanel::OnAwake() {
    GetObject().SetLocalScale({});
    pages->onRewardsShown.Listen(*this, [this](const GeneralReward& reward) {
        if (_result) TrackBattleEnd(GetScope(), _result->match.value(), reward);
    });
    pages->onLeave.Listen(*this, [this] { InternalSettingsPanel::ExecuteExitGameProcess(GetScope()); });
}

Task<> GameOverPanel::Init(bool win, std::string_view reason) {
    auto& match = GetScope().Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    if (setup.isPlayBack)
        match.Stop();  // Otherwise, the replay would go on behind the panel.
    else
        co_await FinishMatch();

    // Never shows a battle as lost, because even a player whose town has fallen can have won it.
    const bool hasFought = reason.empty(), isBattle = setup.IsBattleMode();
    win |= isBattle;
    if (hasFought && !win) reason = "我们的城镇中心被摧毁了";
    if (hasFought && win) reason = isBattle ? "battle_end_title" : "我们守住了所有敌人的进攻！";
    pages->titleText->SetKey(reason);
    WinUIParticle->SetActive(win && !isBattle);
    LoseUIParticle->SetActive(!win);
    damageRecord->SetActive(!match.Read<MatchEnd>().DamageRecords().empty());
    ShowDifficulty();
    const char* opening = !hasFought ? "" : win ? "game_over_opening_win" : "game_over_opening_lose";
    GameOverOpeningView::ShowBefore(*this, opening, isBattle ? "结束！" : win ? "胜利！" : "失败！");
    pages->Begin(_result, setup.isPlayBack ? "回放不计分" : "没有登录，这局不计分");
}

// Replaces the saved run by the match's result. Without an account, there is no result.
Task<> GameOverPanel::FinishMatch() {
    const auto& match = GetScope().Need<MatchView>();
    if (auto* results = PlayerScope(GetScope()).Find<MatchResults>())
        _result = co_await results->FinishMatch(match);
    else if (auto* runs = GetScope().Find<DataCenter>(); runs && match.Read<MatchSetup>().localPlayerId == 0)
        co_await runs->DeleteGameSaveDocument(match.Read<MatchSetup>().savePathType);
}

// Shows the stars that the next difficulty level needs, and fills those that the player has won.
void GameOverPanel::ShowDifficulty() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    const auto* progress = PlayerScope(GetScope()).Find<DifficultyManager>();
    difficultyText->GetObject().SetActive(setup.mapType == GameMapType::FreeMap && progress && _result);
    if (!difficultyText->GetObject().IsActive()) return;
    const auto [won, needed] = progress->GetStarCount(setup.difficulty, setup.difficultyLevel);
    // The account does not count this match's win yet.
    const int stars = std::min(won + _result->match->Win, needed);
    difficultyText->SetText(
        GetScope().Need<Localization>().GetLocalizedStr("game_difficulty_title_" + std::to_string(setup.difficulty)) +
        " " + Miscs::Repeat(Miscs::ToSpriteName("level_star"), stars) +
        Miscs::Repeat(Miscs::ToSpriteName("level_star_empty"), needed - stars));
}
