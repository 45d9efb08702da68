#include "meta/windows/realname/visitor_confirm_view.h"

#include "engine/app/app.h"
#include "engine/routine/routines.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "sim/data/localization.h"

Ref<VisitorConfirmView> VisitorConfirmView::ShowWindow(Scope& app) {
    return app.Get<VantorRealNameUiUtil>().GetView<VisitorConfirmView>();
}

void VisitorConfirmView::OnAwake() { GetScope().Need<Routines>().Start(*this, CountDown()); }

VisitorConfirmView::Countdown& VisitorConfirmView::GetCountdown() const {
    return GetScope().Need<App>().Get<Countdown>();
}

Routine VisitorConfirmView::CountDown() {
    const auto& texts = GetScope().Need<Localization>();
    for (int& seconds = GetCountdown().seconds; seconds >= 1; --seconds) {
        txGuest->SetText(texts.Translate("游客模式（{0}）", {std::to_string(seconds)}));
        co_await WaitUnscaled(1);
    }
    txGuest->SetText(texts.Translate("游客模式"));
}

void VisitorConfirmView::EndQuestion() {
    Close();
    if (GetCountdown().RefleshWaitTime) GetCountdown().seconds = Countdown::Whole;
}

void VisitorConfirmView::OnClickVerify() {
    EndQuestion();
    GetScope().Need<App>().Get<EasyRealNameAgent>().ChangeRealName("游客修改");
}

void VisitorConfirmView::OnClickClose() {
    if (GetCountdown().seconds <= 0) EndQuestion();
}

bool VisitorConfirmView::OnEvent(NavigationEvent event) {
    if (event == NavigationEvent::Back) Close();
    return true;
}
