#include "view/panels/match_panels.h"

#include "sim/building/sent_orders.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/system_intros.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/enemies/wave_choices.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/progress_events.h"
#include "view/battle/siege.h"
#include "view/guide/guide_system.h"
#include "view/panels/battle_cards/battle_card_play_view.h"
#include "view/panels/boss/boss_event_panel.h"
#include "view/panels/choices/lab_level_up_panel.h"
#include "view/panels/choices/soldier_level_up_panel.h"
#include "view/panels/dialogs/system_intro_panel.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

template <typename Panel>
void ShowHand(Scope& scene, const char* key, const LevelUpContentDao* offer) {
    auto& panels = scene.Need<PanelSystem>();
    if (!offer || panels.IsPanelVisible(typeid(Panel))) return;
    if (offer->selections.empty()) return HintView::ShowHint(scene, "暂时没有可选的卡牌");
    panels.Show<Panel>(key, *offer);
}

}  // namespace

template <typename Event, typename Show>
void MatchPanels::OpenOn(Show show) {
    Scope& scene = GetScope();
    scene.Need<EventBus>().Listen<Event>(*this, [&scene, show](const auto&... asked) {
        if (!scene.Need<MatchView>().IsScripted()) show(scene, asked...);
    });
}

void MatchPanels::Started() {
    OpenOn<SHOW_LAB_LEVEL_UP_CONTENT>([](Scope& scene) {
        const auto& levels = scene.Need<MatchView>().Read<LevelUpModel>();
        ShowHand<LabLevelUpPanel>(scene, "lab_level_up_panel", levels.GetLabLevelUpContent());
    });
    OpenOn<SHOW_SOLDIER_LEVEL_UP_CONTENT>([](Scope& scene) {
        const auto& levels = scene.Need<MatchView>().Read<LevelUpModel>();
        ShowHand<SoldierLevelUpPanel>(scene, "soldier_level_up_panel", levels.GetSoldierLevelUpContent());
    });
    OpenOn<ON_BATTLE_CARDS_SETTLED>([](Scope& scene, const BattleCardReport& report) {
        if (!scene.Need<MatchView>().Read<MatchEnd>().IsGameOver()) BattleCardPlayView::Show(scene, report);
    });
    OpenOn<SHOW_BOSS_EVENT_PANEL>([this](Scope&, const EnemyWaveArg& wave) { _offeringWave = wave.Value; });
    OpenOn<ON_SYSTEM_INTRO_RAISED>(
        [this](Scope&, const SystemIntroArg& intro) { _waitShowSystemIntroQueue.push_back(intro.key); });
}

void MatchPanels::Updated() {
    OfferWhenFree();
    ShowSystemIntro();
}

// Also closes the boss's offers if he no longer waits for an answer. Opens them again if the player's answer was lost.
void MatchPanels::OfferWhenFree() {
    if (!_offeringWave) return;
    const auto& match = GetScope().Need<MatchView>();
    const bool isAnswerOnItsWay = match.Read<SentOrders>().Has(SyncMessage::ChooseBossEvent);
    if (!match.Read<WaveChoices>().IsBossWaiting(*_offeringWave)) {
        _offeringWave.reset();
        if (_offers) _offers->Close();
    } else if (!isAnswerOnItsWay && IsPlayerFree() && (IsWaveNear() || !GetScope().Get<Siege>().IsUnderAttack())) {
        ShowBossEvent();
    }
}

bool MatchPanels::IsPlayerFree() const {
    Scope& scene = GetScope();
    return !scene.Get<GuideSystem>().LockGuideStep.Locked() &&  // Locked while the match opens.
           !scene.Need<PanelSystem>().CurrentHasPanelShow() && !scene.Need<PlayerHands>().IsPlayerBusy();
}

// Whether the wave sets out within `LastSeconds`.
bool MatchPanels::IsWaveNear() const {
    constexpr int LastSeconds = 20;
    const auto& match = GetScope().Need<MatchView>();
    const EnemyGenerateConfig* wave = match.Read<EnemyModel>().GetEnemyGenerateConfigById(*_offeringWave);
    return wave && wave->time - match.Read<GameTimer>().CurrentTime() < LastSeconds;
}

// Waits while the match catches up with the other players, because the offers may already be answered.
void MatchPanels::ShowBossEvent() {
    if (GetScope().Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) return;
    const auto& wave = *GetScope().Need<MatchView>().Read<EnemyModel>().GetEnemyGenerateConfigById(*_offeringWave);
    _offers = GetScope().Need<PanelSystem>().Show<BossEventPanel>("boss_event_panel", wave);
}

// Shows the next introduction once the lesson allows it and the player has time.
void MatchPanels::ShowSystemIntro() {
    Scope& scene = GetScope();
    if (_waitShowSystemIntroQueue.empty() || !scene.Get<GuideSystem>().CanShowSystemIntro() || !IsPlayerFree() ||
        scene.Get<Siege>().IsUnderAttack())
        return;
    const SystemIntroConfig* intro =
        scene.Need<MatchView>().Read<SystemIntroModel>().GetSystemIntroConfigByKey(_waitShowSystemIntroQueue.front());
    if (!intro) return;  // A missing introduction blocks those after it.
    if (scene.Need<PanelSystem>().Show<SystemIntroPanel>("system_intro_panel", *intro))
        _waitShowSystemIntroQueue.pop_front();
}
