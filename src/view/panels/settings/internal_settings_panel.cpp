#include "view/panels/settings/internal_settings_panel.h"

#include <fmt/format.h>

#include "engine/object/scenes.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/pointers.h"
#include "online/loading/loading_manager.h"
#include "online/player/guide_progress.h"
#include "sim/core/game_timer.h"
#include "sim/core/match_setup.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/panels/settings/match_exit.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/widgets/selection/ui_selection_tab.h"

namespace {

// Returns a text that asks whether to leave, and tells what then happens to the match.
std::string AskToLeave(Scope& scene) {
    const auto& texts = scene.Need<Localization>();
    const auto& match = scene.Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    const bool isSaved = match.KeepsRun() && !match.Read<GameTimer>().TimeFreeze();  // The time of a new town waits.
    if (!isSaved && !setup.IsPlayedInRoom()) return texts.Translate("确认退出？下次将重新开始。");
    if (setup.IsBattleMode()) {
        const int longest = scene.Need<Configurator>().GetParameters().MATCH_ROOM_LOSE_TIME;
        return texts.GetLocalizedStr("battle_leave", {Miscs::FromSecondToTimeStringFormatDetailed(texts, longest)});
    }
    return texts.Translate("确认退出游戏？") + '\n' +
           texts.GetLocalizedStr(setup.IsRemoteServer() ? "leave_while_it_runs" : "leave_and_keep");
}

}  // namespace

bool InternalSettingsPanel::CanShow(Scope& scene) {
    return !scene.Get<GuideSystem>().IsInGuideScene() || GuideProgress(scene) == GuideDone;
}

void InternalSettingsPanel::Show(Scope& scene) {
    if (CanShow(scene)) scene.Need<PanelSystem>().InstantiatePanelByKey("internal_settings_panel");
}

// While a guide teaches or gives hints, the panel opens above the current panel instead of closing it.
void InternalSettingsPanel::OnAwake() {
    popPanelWhenOpen = !GetScope().Get<GuideSystem>().IsGuideSystemWorking();
    UISelectionTab::ShowSettings(*SelectionTabHolder, true);
    GetScope().Need<MatchView>().SetTimeHeld(this, true);
}

void InternalSettingsPanel::OnParentDestroy() { GetScope().Need<MatchView>().SetTimeHeld(this, false); }

void InternalSettingsPanel::OnClickExitGame() {
    Scope& scene = GetScope();
    Close();
    auto& match = scene.Need<MatchView>();
    match.LockPause();
    scene.Need<EUIViewManager>().ShowConfirmView({
        .content = AskToLeave(scene),
        .confirmCall = [&scene] { ConfirmExitGame(scene); },
        .cancelCall = [&match] { match.UnlockPause(); },
    });
}

Task<> InternalSettingsPanel::ConfirmExitGame(Scope& scene) {
    if (scene.Get<GuideSystem>().IsInGuideScene()) {
        auto& loading = scene.Need<LoadingManager>();
        loading.MenuRedirect = fmt::format("StoryMapPanel/{}/", loading.CurrentTypedMapId());
    }
    const bool leaves = co_await scene.Get<MatchExit>().Leave(MatchExit::MayStay);
    leaves ? ExecuteExitGameProcess(scene) : scene.Need<MatchView>().UnlockPause();
}

void InternalSettingsPanel::ExecuteExitGameProcess(Scope& scene) {
    scene.Need<EventBus>().Dispatch<ON_EXIT_GAME>();
    scene.Need<Scenes>().Load(MenuSceneName);
}

void SettingsBtn::Created() {
    GetObject().SetActive(InternalSettingsPanel::CanShow(GetScope()));
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { InternalSettingsPanel::Show(GetScope()); });
    auto& backKey = GetScope().Need<BackKey>();
    backKey.pressedWithNothingOpen.Listen(*this, [this, &backKey] {
        if (backKey.IsInReach(GetObject())) Pointers::Execute(PointerEvent::Submit, GetObject(), {});
    });
}
