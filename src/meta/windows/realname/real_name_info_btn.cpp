#include "meta/windows/realname/real_name_info_btn.h"

#include "engine/app/app.h"
#include "engine/time/frame_clock.h"
#include "meta/windows/realname/addition_info_view.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/player_birth_name_data.h"

void RealNameInfoBtn::Updated() {
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (now - _shownAt <= 1) return;
    _shownAt = now;
    RefleshTime();
}

void RealNameInfoBtn::RefleshTime() {
    Scope& app = GetScope().Need<App>();
    auto& settings = app.Get<RealNameSettings>();
    InfoBtn->SetActive(settings.IsOn());
    if (!settings.IsOn()) return;
    auto& identities = app.Get<PlayerBirthNameDatas>();
    const bool isShown = settings.Config().IsShowCountDown && !identities.IsAdult() && !identities.IsPending();
    if (!isShown) return ShowTimeLeft("");
    const auto& messages = app.Get<RealNameMessages>();
    const int64_t secondsLeft = app.Get<EasyRealNameAgent>().CanPlayWithCADPA().secondsLeft;
    ShowTimeLeft(messages.Fill("剩余时间：{0}", {messages.ReadableTime(secondsLeft)}));
}

void RealNameInfoBtn::ShowTimeLeft(const std::string& text) {
    icon->SetSprite(text.empty() ? "person" : "time");
    ResetTimeText->GetObject().SetActive(!text.empty());
    ResetTimeText->SetText(text);
}

void RealNameInfoBtn::OnClick() {
    Scope& app = GetScope().Need<App>();
    if (app.Get<VantorRealNameUiUtil>().FindView<AdditionInfoView>()) return AdditionInfoView::HideInfo(app);
    AdditionInfoView::ShowInfo(app, "UI");
}
