#pragma once

#include <string>

#include "online/platform/kit/common_ui_util.h"

class LogHelper;
class Scope;

// Lets code without access to the screens open the windows of the identity check.
class RealNameUiUtil {
    LogHelper& _log;

public:
    explicit RealNameUiUtil(Scope& app);

    // `calledfrom` names the caller, for example "logic" for the identity check itself.
    void ShowRealNameWindow(const std::string& calledfrom) { ShowRealNameWindowEvent.Raise(calledfrom); }
    void HideRealNameWindow() { HideRealNameWindowEvent.Raise(); }
    void ShowPlayAdditionWindow(const std::string& message);
    void ShowPurchaseAdditionWindow(const std::string& message);

    UiAction<std::string> ShowRealNameWindowEvent{_log, "ShowRealNameWindowEvent"};
    UiAction<> HideRealNameWindowEvent{_log, "HideRealNameWindowEvent"};
    UiAction<std::string> ShowPlayAdditionWindowEvent{_log, "ShowPlayAdditionWindowEvent"};
    UiAction<std::string> ShowPurchaseAdditionWindowEvent{_log, "ShowPurchaseAdditionWindowEvent"};
    UiTextHook FixPlayAdditionTextEvent, FixPurchaseAdditionTextEvent;

private:
    static void ShowRewritten(UiAction<std::string>& window, const UiTextHook& hook, const std::string& message);
};
