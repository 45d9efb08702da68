#include "view/hud/alerts/wave_banners.h"

#include <typeindex>
#include <utility>

#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/battle/siege.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/hints/message_view.h"

static std::type_index ViewOf(bool isWarning) { return isWarning ? typeid(WarningAlertView) : typeid(CommonAlterView); }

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
    if (_shown && !GetScope().Need<UIViewSystem>().IsViewVisible(ViewOf(_shown->isWarning))) _shown.reset();
    if (!_waiting && !_shown) return;
    if (!IsInSight()) return TakeBack();
    const std::optional<Banner> news = std::exchange(_waiting, {});
    if (!news || _timer.CurrentTime() - news->told > Fix(MessageView::NewsFor)) return;
    auto& views = GetScope().Need<UIViewSystem>();
    const bool isInTheWay = news->isWarning ? _siege.IsUnderAttack() : _siege.IsFighting();
    if (isInTheWay || views.IsPlayerAsked()) return MessageView::ShowMessage(GetScope(), news->text);
    news->isWarning ? views.ShowWarningAlertView(news->text) : views.ShowCommonAlertView(news->text);
    _shown = news;
}

// False if a panel or a hint would cover the banner, or if the interface has faded.
bool WaveBanners::IsInSight() const {
    if (GetScope().Need<PanelSystem>().CurrentHasPanelShow()) return false;
    const Ref<Canvas> canvas = CanvasUtil::GameCanvas(GetScope());
    return canvas && !canvas->GetObject().Child("hint_text") &&
           RectTransform::Of(canvas->GetObject()).State().opacity > 0;
}

void WaveBanners::TakeBack() {
    if (!_shown) return;
    const std::optional<Banner> banner = std::exchange(_shown, {});
    GetScope().Need<UIViewSystem>().HideUIView(ViewOf(banner->isWarning));
    if (!_waiting) _waiting = banner;
}
