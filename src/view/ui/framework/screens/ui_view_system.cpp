#include "view/ui/framework/screens/ui_view_system.h"

#include <algorithm>
#include <utility>

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "sim/units/soldiers/army_events.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/screen_events.h"

namespace {

constexpr double AlertQueueInterval = 0.1;

}  // namespace

void UIViewSystem::HideAllMutexUIView() {
    for (const Ref<ScreenBase>& screen : _visibleViews.All()) {
        if (const auto view = ScreenAs<UIViewBase>(screen); view && view->viewMutexClose) view->Close();
    }
}

void UIViewSystem::EnterBuildUIState() {
    ++_buildOrModifyStateCount;
    GetScope().Need<PanelSystem>().EnterBuildUIState();
}

void UIViewSystem::ExitBuildUIState() {
    GetScope().Need<PanelSystem>().ExitBuildingUIState();
    _buildOrModifyStateCount = std::max(_buildOrModifyStateCount - 1, 0);
}

bool UIViewSystem::IsPlayerAsked() const {
    return std::ranges::any_of(_visibleViews.All(), [](const Ref<ScreenBase>& screen) {
        const auto view = ScreenAs<UIViewBase>(screen);
        return view && view->panelMutex;
    });
}

void UIViewSystem::ShowCommonAlertView(std::string message, bool wait) {
    if (!EnableAlertView) return;
    wait ? _alertMessageQueue.push_back(std::move(message)) : OpenCommonAlert(message);
}

void UIViewSystem::ShowWarningAlertView(std::string_view message) {
    ShowUIView<WarningAlertView>("warning_alert_view", true)->Init(message);
}

void UIViewSystem::Created() {
    GetScope().Need<EventBus>().Listen<ON_EXIT_GAME>(*this, [this] {
        _alertMessageQueue.clear();
        _visibleViews.Clear();
    });
    GetScope().Need<EventBus>().Listen<ENABLE_ALERT_VIEW>(
        *this, [this](const EnableAlertViewArg& alerts) { EnableAlertView = alerts.enabled; });
}

void UIViewSystem::Updated() {
    if (!_alerts.IsDue(GetScope().Need<FrameClock>().FixedUnscaledTime(), AlertQueueInterval)) return;
    if (_alertMessageQueue.empty() || IsViewVisible<CommonAlterView>()) return;
    const std::string message = std::move(_alertMessageQueue.front());
    _alertMessageQueue.pop_front();
    OpenCommonAlert(message);
}

Ref<ScreenBase> UIViewSystem::Open(std::type_index type, const std::string& key, bool forceShow,
                                   Ref<Object> viewHolder) {
    if (!forceShow && IsInBuildOrModifyState()) return {};
    auto& templates = GetScope().Need<Templates>();
    if (const Ref<ScreenBase> open = _visibleViews.Find(type)) {
        if (templates.Find(key)->Get<UIViewBase>()->conflictOption == ViewConflictOption::Ignore) return open;
        open->Close();
    }

    if (!viewHolder) viewHolder = GetScope().Need<PanelSystem>().panelHolder;
    UIViewBase& view = *templates.Instantiate(key, *viewHolder)->Get<UIViewBase>();
    if (view.viewMutex) HideAllMutexUIView();
    HideUIView(type);  // Closing the other views may have opened this type again.
    _visibleViews.Push(view, type);
    return view;
}

void UIViewSystem::OpenCommonAlert(std::string_view message) {
    ShowUIView<CommonAlterView>("common_alert_view", true)->Init(message);
}
