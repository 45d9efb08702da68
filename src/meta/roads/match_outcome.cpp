#include "meta/roads/match_outcome.h"

#include <fmt/format.h>

#include <utility>

#include "online/loading/loading_manager.h"
#include "online/player/match_player.h"
#include "online/player/match_results.h"
#include "sim/building/building_events.h"
#include "sim/data/localization.h"
#include "sim/match/data_center.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"

MatchOutcome::MatchOutcome(Scope& scene) : _scene(scene) {
    scene.Need<EventBus>().Listen<ON_GAME_OVER>(*this, [this](const GameOverArg& end) {
        _scene.Need<MatchView>().LockPause();
        GameOverOpeningView::Show(_scene, end.win, [this] { OnGameOver(); });
    });
}

Task<> MatchOutcome::OnGameOver() {
    if (!co_await _scene.Need<MatchView>().Read<MatchEnd>().CanTryAgain()) {
        co_await Finish();
        co_return;
    }
    _scene.Need<EUIViewManager>().ShowGameOverConfirmView(
        _scene.Need<Localization>().Translate("游戏失败，是否选择回到上一次战斗结束的时间重试游戏？"),
        [this] { TryAgain(); }, [this] { Finish(); });
}

Task<> MatchOutcome::TryAgain() {
    const MatchSetup setup = co_await _scene.Need<MatchView>().Read<MatchEnd>().OnGameOverFileBack();
    auto& loading = _scene.Need<LoadingManager>();
    loading.IsFileBack = true;
    loading.FileBackTime = setup.fileBackTime;
    loading.LoadGameScene(setup.savePathType, {});
}

Task<> MatchOutcome::Finish() {
    const auto& match = _scene.Need<MatchView>();
    const MatchSetup& setup = match.Read<MatchSetup>();
    const bool isEndless = setup.mapType == GameMapType::EndlessMap;

    auto* results = PlayerScope(_scene).Find<MatchResults>();
    if (!results) {  // Without an account there is nobody to pay.
        if (auto* runs = _scene.Find<DataCenter>()) co_await runs->DeleteGameSaveDocument(setup.savePathType);
        LeadToMenu(Headline());
    } else if (isEndless && match.Read<MatchEnd>().IsGameWin()) {
        co_await results->FinishEndlessLevel(match);
        LeadToMenu(Headline());
    } else {
        GameEndResult result;
        if (isEndless)
            result = co_await results->FinishEndlessRun(&match);
        else
            result = co_await results->FinishMatch(match);
        co_await Send(std::move(result));
    }
}

// It waits on the disk when he gives up, and is sent later.
Task<> MatchOutcome::Send(GameEndResult result) {
    const auto& texts = _scene.Need<Localization>();
    auto& results = PlayerScope(_scene).Need<MatchResults>();
    const CallOutcome<OnGameEndReply> answer = co_await results.Send(result, Hints::Shown);
    if (answer.Succeeded()) {
        LeadToMenu(fmt::format("{}\n{}: {}", Headline(), texts.Translate("总分"), answer.reply.ScoreTotal));
    } else if (MatchResults::IsRefusedForGood(answer.error)) {
        InternalSettingsPanel::ExecuteExitGameProcess(_scene);
    } else {
        _scene.Need<EUIViewManager>().ShowConfirmView(
            {.content = texts.Translate("记录上传失败，请检查网络并重试！"),
             .confirmCall = [this, result] { Send(result); },
             .cancelCall = [this] { InternalSettingsPanel::ExecuteExitGameProcess(_scene); }});
    }
}

std::string MatchOutcome::Headline() const {
    const bool win = _scene.Need<MatchView>().Read<MatchEnd>().IsGameWin();
    return _scene.Need<Localization>().Translate(win ? "我们守住了所有敌人的进攻！" : "我们的城镇中心被摧毁了");
}

void MatchOutcome::LeadToMenu(std::string text) {
    _scene.Need<EUIViewManager>().ShowConfirmView(
        {.content = std::move(text), .hideCancel = true, .confirmCall = [this] {
             InternalSettingsPanel::ExecuteExitGameProcess(_scene);
         }});
}
