#include "view/panels/boss/boss_dialog_panel.h"

#include <utility>

#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/panel_system.h"

void BossDialogPanel::Init(std::vector<std::string> sentenceKeys) {
    sentences = std::move(sentenceKeys);
    if (!sentences.empty()) text->SetKey(sentences.front());
}

void BossDialogPanel::OnTap() {
    GetScope().Need<AudioManager>().Play("dialog_panel_trigger");
    if (++currentIndex >= sentences.size()) {
        auto& match = GetScope().Need<MatchView>();
        match.Notes().SetFloatByKey("BOSS_DIALOG_CLOSE_TIME", float(match.Read<GameTimer>().GetCurrentRealTime()));
        return Close();
    }
    text->SetKey(sentences[currentIndex]);
    if (uiAnim) uiAnim->PlayInteractAnimation();
}

void ShowBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys) {
    if (scene.Get<GuideSystem>().CanBossTalk()) ShowGuideBossDialogByLocalizationKeys(scene, std::move(keys));
}

void ShowGuideBossDialogByLocalizationKeys(Scope& scene, std::vector<std::string> keys) {
    scene.Need<PanelSystem>().Show<BossDialogPanel>("boss_dialog_panel", std::move(keys));
}
