#include "meta/roads/match_outcome.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/random/random.h"
#include "engine/task/main_thread.h"
#include "engine/text/rich_text.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/remote_server.h"
#include "online/player/match_player.h"
#include "online/player/results/match_results.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/core/match_setup.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/endless_game_over_panel.h"
#include "view/panels/end/game_over_panel.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/screen_events.h"

namespace {

// Stops the menu from offering the way back into this match.
void ForgetRoom(Scope& scene) {
    auto* last = PlayerScope(scene).Find<LastMatch>();
    if (last && scene.Need<MatchView>().Read<MatchSetup>().IsPlayedInRoom()) last->Forget();
}

// Also closes questions, such as whether to leave. They would cover the result, and their answers no longer fit.
void PauseForResult(Scope& scene) {
    scene.Need<MatchView>().LockPause();
    scene.Need<EUIViewManager>().HideAllUI();
}

}  // namespace

MatchOutcome::MatchOutcome(Scope& scene) : _scene(scene) {
    const auto end = [this](const GameOverArg&) {
        if (std::exchange(_hasEnded, true)) return;  // In a lesson's replay, the town can fall several times.
        PauseForResult(_scene);
        OnGameOver();
    };
    scene.Need<EventBus>().Listen<ON_GAME_OVER>(*this, end);
    scene.Need<EventBus>().Listen<ON_EXIT_GAME>(*this, [this] {
        if (_hasEnded) ForgetRoom(_scene);
    });
    scene.Parent()->Need<EventBus>().Listen<ON_MATCH_LOST>(*this, [this](const MatchLostArg& lost) {
        if (!std::exchange(_hasEnded, true)) ShowLostMatch(lost.wasElsewhere);
    });
    const bool isPlayBack = scene.Need<MatchView>().Read<MatchSetup>().isPlayBack;
    // In a replay, there is no guide that could end a lesson. SET_GAME_OVER ends it instead.
    if (isPlayBack) scene.Need<EventBus>().Listen<SET_GAME_OVER>(*this, end);
    KeepUnfinished();
}

// In a cooperative match, stores the result every ten seconds in case the game crashes.
Task<> MatchOutcome::KeepUnfinished() {
    constexpr double Seconds = 10;
    for (;;) {
        co_await _scene.Need<MainThread>().Delay(Seconds);
        if (_hasEnded) co_return;
        if (auto* results = PlayerScope(_scene).Find<MatchResults>())
            co_await results->KeepUnfinished(_scene.Need<MatchView>());
    }
}

// Shows the result, or offers another try if possible.
Task<> MatchOutcome::OnGameOver() {
    _scene.Need<PanelSystem>().HideWholeHud();
    const auto& end = _scene.Need<MatchView>().Read<MatchEnd>();
    if (!end.IsGameWin()) co_await ShowFallenHall();
    if (!co_await end.CanTryAgain()) co_return co_await ShowEnd();
    OfferAnotherTry(ChooseAdvice());
}

// Moves the view to the hall, because the player may be looking elsewhere.
Task<> MatchOutcome::ShowFallenHall() {
    constexpr double Seconds = 2;
    const auto& match = _scene.Need<MatchView>();
    if (const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)) {
        const Vector3 place = MapAlgorithms::GetTilePositionByTileIndex(hall->index);
        _scene.Need<EventBus>().Ask<CAMERA_FOCUS_ON_POSITION>({.Position = place});
    }
    co_await _scene.Need<MainThread>().Delay(Seconds);
}

std::string MatchOutcome::ChooseAdvice() const {
    const int tips = _scene.Need<Configurator>().GetParameters().LOADING_TIPS_COUNT;
    const int tip = _scene.Need<Random>().Int(0, std::max(tips, 1));
    return _scene.Need<Localization>().GetLocalizedStr(fmt::format("loading_tips_{}", tip));
}

void MatchOutcome::OfferAnotherTry(const std::string& advice) {
    const auto& texts = _scene.Need<Localization>();
    _scene.Need<EUIViewManager>().ShowGameOverConfirmView(
        {.content = texts.Translate("游戏失败，是否选择回到上一次战斗结束的时间重试游戏？") + "\n" +
                    texts.Translate("只能回去一次。") + "\n\n" + Miscs::SetItalics(advice),
         .confirmCall = [this] { TryAgain(); },
         .cancelCall = [this] { ShowEnd(); },
         .confirmText = texts.Translate("重试这场战斗"),
         .cancelText = texts.Translate("放弃"),
         .title = texts.Translate("城镇中心陷落了")});
}

// Continues the town from its backup. If that fails but there is still a backup, offers the player another try.
Task<> MatchOutcome::TryAgain() {
    const auto& end = _scene.Need<MatchView>().Read<MatchEnd>();
    try {
        const MatchSetup setup = co_await end.OnGameOverFileBack();
        auto& loading = _scene.Need<LoadingManager>();
        loading.IsFileBack = true;
        loading.FileBackTime = setup.fileBackTime;
        co_return loading.LoadGameScene(setup.savePathType, {});
    } catch (const std::exception& error) {
        LogWarning("The match cannot be tried again: {}", error.what());
    }
    if (!co_await end.CanTryAgain()) co_return co_await ShowEnd();
    OfferAnotherTry(_scene.Need<Localization>().Translate("城镇未能保存，请检查磁盘空间"));
}

// Shows the result. If its panel can't be shown, leads back to the menu.
Task<> MatchOutcome::ShowEnd() {
    try {
        co_await OpenPanel();
        if (!_scene.Need<MatchView>().Read<MatchSetup>().IsBattleMode()) ForgetRoom(_scene);
    } catch (const std::exception& error) {
        LogWarning("The end of the match cannot be shown: {}", error.what());
        InternalSettingsPanel::ExecuteExitGameProcess(_scene);
    }
}

// Opens the panel that fits the match.
Task<> MatchOutcome::OpenPanel() {
    const auto& match = _scene.Need<MatchView>();
    const bool win = match.Read<MatchEnd>().IsGameWin();
    const auto& setup = match.Read<MatchSetup>();
    const bool isEndless = setup.mapType == GameMapType::EndlessMap;
    auto& panels = _scene.Need<PanelSystem>();
    if (setup.IsBattleMode() && !setup.isPlayBack)
        return panels.Show<BattleGameOverPanel>("battle_game_over_panel")->Init();
    if (!isEndless || setup.isPlayBack || !PlayerScope(_scene).Find<MatchResults>())
        return panels.Show<GameOverPanel>("game_over_panel")->Init(win);
    if (win) return panels.Show<EndlessFinishPanel>("endless_finish_panel")->Init();
    return _scene.Need<EUIViewManager>().ShowUIPanel<EndlessGameOverPanel>("endless_game_over_panel")->Init(false);
}

// Ends a match whose server no longer has the player in it.
void MatchOutcome::ShowLostMatch(bool wasElsewhere) {
    PauseForResult(_scene);
    ForgetRoom(_scene);
    if (!wasElsewhere && !_scene.Need<MatchView>().Read<MatchSetup>().IsBattleMode()) {
        auto& panels = _scene.Need<PanelSystem>();
        panels.HideWholeHud();
        panels.Show<GameOverPanel>("game_over_panel")->Init(false, "match_lost");
        return;
    }
    const auto& texts = _scene.Need<Localization>();
    _scene.Need<EUIViewManager>().ShowConfirmView(
        {.content = texts.GetLocalizedStr(wasElsewhere ? "match_over_elsewhere" : "match_lost"),
         .hideCancel = true,
         .confirmCall = [&scene = _scene] { InternalSettingsPanel::ExecuteExitGameProcess(scene); },
         .confirmText = texts.GetLocalizedStr("match_lost_leave")});
}
