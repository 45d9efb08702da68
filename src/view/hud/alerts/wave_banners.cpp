#include "view/hud/alerts/wave_banners.h"

#include <utility>

#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/battle/siege.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

WaveBanners::WaveBanners(Scope& scene) : _siege(scene.Get<Siege>()), _timer(scene.Need<MatchView>().Read<GameTimer>()) {
    const auto announce = [this, &texts = scene.Need<Localization>()](bool isWarning) {
        return [this, &texts, isWarning](const HintArg& cue) {
            _waiting = {texts.Translate(cue.text, cue.arguments), isWarning, _timer.CurrentTime()};
        };
    };
    scene.Need<EventBus>().Listen<SHOW_COMMON_ALERT>(*this, announce(false));
    scene.Need<EventBus>().Listen<SHOW_WARNING_ALERT>(*this, announce(true));
}

void WaveBanners::Updated() {
    constexpr int NewsFor = 20;
    if (!_waiting || _siege.IsUnderAttack() || GetScope().Need<PanelSystem>().CurrentHasPanelShow()) return;
    const Banner banner = *std::exchange(_waiting, {});
    if (_timer.CurrentTime() - banner.told > Fix(NewsFor)) return;
    auto& views = GetScope().Need<UIViewSystem>();
    banner.isWarning ? views.ShowWarningAlertView(banner.text) : views.ShowCommonAlertView(banner.text);
}
