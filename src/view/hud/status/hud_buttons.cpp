/*
 * Connects simple HUD buttons to the systems that do the work, such as the panels and the camera.
 * OnlyIn has no click and decides once, at the start, whether its object is active. SkipTimeBtn is
 * refreshed by a match timer, and its click asks for confirmation before a wave is skipped.
 */
#include "view/hud/status/hud_buttons.h"

#include "engine/template/templates.h"
#include "sim/data/localization.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/wave_choices.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/timers/match_timers.h"

void PanelBtn::Created() {
    GetScope().Need<Templates>().Expect(panel);
    GetObject().Get<Button>()->onClick.Listen(*this,
                                              [this] { GetScope().Need<PanelSystem>().InstantiatePanelByKey(panel); });
}

void OnlyIn::Started() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    // `inReplays` only lifts the ban on replays; the mode has to match in either case.
    GetObject().SetActive(setup.mode == mode && (inReplays || !setup.isPlayBack));
}

void HeadquarterBtn::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this,
                                              [this] { GetScope().Need<CameraHolder>().OnHeadquarterBtnClicked(); });
}

void SkipTimeBtn::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { Ask(); });
}

void SkipTimeBtn::Started() {
    // Outside endless maps no timer is started, so the button stays hidden. In them, Refresh is
    // what brings it back.
    GetObject().SetActive(false);
    if (GetScope().Need<MatchView>().Read<MatchSetup>().mapType != GameMapType::EndlessMap) return;
    GetScope().Need<MatchTimers>().StartTimer(*this, Fix::One, [this] { Refresh(); });
}

void SkipTimeBtn::Refresh() const {
    GetObject().SetActive(GetScope().Need<MatchView>().Read<WaveChoices>().GetSkippableWave() != nullptr);
}

void SkipTimeBtn::Ask() const {
    const auto& choices = GetScope().Need<MatchView>().Read<WaveChoices>();
    const EnemyGenerateConfig* wave = choices.GetSkippableWave();
    // Copies the wave's id, so the player confirms the wave that was asked about, even if another
    // one becomes skippable meanwhile. `choices` is held by reference and must outlive the dialog.
    const auto skip = [&choices, waveId = wave ? wave->id : -1] { choices.RequestSkipToBattle(waveId); };
    if (!wave) return skip();  // The match refuses the skip and shows a hint.
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate("此操作将会跳过发展阶段，直接进入战斗阶段，是否继续？"),
         .confirmCall = skip});
}
