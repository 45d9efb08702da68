#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/building/resource_model.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/panels/boss/boss_dialog_panel.h"
#include "view/panels/boss/boss_event_panel.h"
#include "view/scenes/match_runner.h"

namespace {

void ShowBossOffers(Object& panel) {
    Darken(panel);
    for (const EnemyGenerateConfig& wave :
         panel.GetScope().Need<MatchView>().Read<EnemyModel>().GetEnemyGenerateConfigList()) {
        if (!wave.boss_events.empty()) return panel.Get<BossEventPanel>()->Init(wave);
    }
}

void ShowOffer(Object& offer) {
    const auto& waves = offer.GetScope().Need<MatchView>().Read<EnemyModel>();
    offer.Get<TabBossEventItem>()->Init(*waves.GetBossEventConfigById(6), 0);
}

void ShowLostGift(Object& offer) {
    offer.GetScope().Need<HostedMatch>().match.Need<ResourceModel>().OnMakeResourceModification({{"wood", 10'000}});
    const auto& waves = offer.GetScope().Need<MatchView>().Read<EnemyModel>();
    offer.Get<TabBossEventItem>()->Init(*waves.GetBossEventConfigById(0), 2);
}

void ShowBossTalk(Object& panel) {
    Darken(panel);
    panel.Get<BossDialogPanel>()->Init({"boss_toast_old_undertow"});
}

}  // namespace

SampleList BossSamples() {
    return {
        {"boss_dialog_panel", ShowBossTalk},
        {"boss_event_panel", ShowBossOffers},
        {"tab_boss_event", ShowOffer},
        {"tab_boss_event:full", ShowLostGift},
    };
}
