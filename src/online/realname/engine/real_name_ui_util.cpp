/*
 * Opens the windows by raising events, and lets a hook rewrite the message of the two limit
 * windows first.
 */
#include "online/realname/engine/real_name_ui_util.h"

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"

RealNameUiUtil::RealNameUiUtil(Scope& app) : _log(app.Get<KitLog>()) {}

void RealNameUiUtil::ShowPlayAdditionWindow(const std::string& message) {
    ShowRewritten(ShowPlayAdditionWindowEvent, FixPlayAdditionTextEvent, message);
}

void RealNameUiUtil::ShowPurchaseAdditionWindow(const std::string& message) {
    ShowRewritten(ShowPurchaseAdditionWindowEvent, FixPurchaseAdditionTextEvent, message);
}

void RealNameUiUtil::ShowRewritten(UiAction<std::string>& window, const UiTextHook& hook, const std::string& message) {
    std::string text;
    // The hook runs inside Guard, and the window opens only if Guard returns true.
    if (window.Guard([&] { text = hook.Apply(message); })) window.Raise(text);
}
