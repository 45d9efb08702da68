#include "meta/roads/match_outcome.h"

#include <utility>

#include "engine/base/log.h"
#include "online/loading/loading_manager.h"
#include "online/player/match_player.h"
#include "sim/building/building_events.h"
#include "sim/data/localization.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/endless_game_over_panel.h"
#include "view/panels/end/game_over_panel.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"

MatchOutcome::MatchOutcome(Scope& scene) : _scene(scene) {
    const auto end = [this](const GameOverArg&) {
        if (std::exchange(_hasEnded, true)) return;  // The town of a lesson can fall again.
        _scene.Need<MatchView>().LockPause();
        OnGameOver();
    };
    scene.Need<EventBus>().Listen<ON_GAME_OVER>(*this, end);
    const bool isPlayBack = scene.Need<MatchView>().Read<MatchSetup>().isPlayBack;
    if (isPlayBack) scene.Need<EventBus>().Listen<SET_GAME_OVER>(*this, end);  // No guide sees to a lesson's.
}

Task<> MatchOutcome::OnGameOver() {
    if (!co_await _scene.Need<MatchView>().Read<MatchEnd>().CanTryAgain()) co_return co_await ShowEnd();
    _scene.Need<EUIViewManager>().ShowGameOverConfirmView(
        _scene.Need<Localization>().Translate("游戏失败，是否选择回到上一次战斗结束的时间重试游戏？"),
        [this] { TryAgain(); }, [this] { ShowEnd(); });
}

Task<> MatchOutcome::TryAgain() {
    try {
        const MatchSetup setup = co_await _scene.Need<MatchView>().Read<MatchEnd>().OnGameOverFileBack();
        auto& loading = _scene.Need<LoadingManager>();
        loading.IsFileBack = true;
        loading.FileBackTime = setup.fileBackTime;
        loading.LoadGameScene(setup.savePathType, {});
    } catch (const std::exception& error) {
        LogWarning("The match cannot be tried again: {}", error.what());
        ShowEnd();
    }
}

// Whatever fails: the town must not hold the player, and what is on the disk goes on from the menu.
Task<> MatchOutcome::ShowEnd() {
    try {
        co_await OpenPanel();
    } catch (const std::exception& error) {
        LogWarning("The end of the match cannot be shown: {}", error.what());
        InternalSettingsPanel::ExecuteExitGameProcess(_scene);
    }
}

// Without an account there is no endless run to credit. What is played again has no account at all.
Task<> MatchOutcome::OpenPanel() {
    const auto& match = _scene.Need<MatchView>();
    const bool win = match.Read<MatchEnd>().IsGameWin();
    const auto& setup = match.Read<MatchSetup>();
    const bool isEndless = setup.mapType == GameMapType::EndlessMap;
    auto& panels = _scene.Need<PanelSystem>();
    panels.HideWholeHud();
    if (setup.IsBattleMode() && !setup.isPlayBack)
        return panels.Show<BattleGameOverPanel>("battle_game_over_panel")->Init();
    if (!isEndless || setup.isPlayBack || !PlayerScope(_scene).Find<MatchResults>())
        return panels.Show<GameOverPanel>("game_over_panel")->Init(win);
    if (win) return panels.Show<EndlessFinishPanel>("endless_finish_panel")->Init();
    return _scene.Need<EUIViewManager>().ShowUIPanel<EndlessGameOverPanel>("endless_game_over_panel")->Init(false);
}
