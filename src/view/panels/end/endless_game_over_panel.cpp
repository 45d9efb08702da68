/*
 * Ends an endless run, either from a lost match or from outside one. Init picks the portrait,
 * saves the result and only then starts the result pages. Whether the scope has a match decides
 * about the hide button, the source of the portrait and the way out.
 */
#include "view/panels/end/endless_game_over_panel.h"

#include "online/player/match_player.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/match/match_view.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/settings/internal_settings_panel.h"

void EndlessGameOverPanel::OnAwake() {
    GetObject().SetLocalScale({});
    pages->onLeave.Listen(*this, [this] { ExitPanel(); });
}

Task<> EndlessGameOverPanel::Init(bool abandonGame) {
    const auto* match = GetScope().Find<MatchView>();
    HideBtn->SetActive(match);
    if (match) {
        ShowHeroPortrait(*pages->HeroImg);
    } else {  // Reads the run now, because FinishEndlessRun deletes it.
        const auto& run = PlayerScope(GetScope()).Need<EndlessDataManager>().EndlessLevelData();
        ShowPortraitOf(run ? run->HeroId : 0, *pages->HeroImg);
    }
    // An abandoned run passes no match, even if one is present.
    const GameEndResult result =
        co_await PlayerScope(GetScope()).Need<MatchResults>().FinishEndlessRun(abandonGame ? nullptr : match);

    pages->titleText->SetKey("到此为止了！");
    GameOverOpeningView::ShowBefore(*this, "game_over_opening_win", "结束！");
    pages->Begin(result);
}

void EndlessGameOverPanel::ExitPanel() {
    // With a match, leaving means quitting the game scene; otherwise there is only this panel to
    // close.
    if (GetScope().Find<MatchView>())
        InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
    else
        Close();
}
