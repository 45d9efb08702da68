#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/owner.h"
#include "engine/object/ref.h"
#include "engine/task/event.h"

class LogHelper;
class Object;
class Scope;

enum class DialogOption { Both, OnlyDisAgreeBtn, OnlyAgreeBtn };

// In all requests, `owner` is the object under which the window appears.
struct LoadingRequest {
    Ref<Object> owner = {};
    float destoryTime = 0;  // Seconds until the window closes by itself. Never if negative.
    std::string extra = "";
};

struct DialogRequest {
    Ref<Object> owner = {};
    std::string title = "", content = "";
    std::function<void()> onConfirm = {}, onCancel = {};
    DialogOption option = DialogOption::Both;
    // If empty, the button keeps its usual text. Accounts::CommonUiUtil::ShowNewDialogWindow hides the button instead.
    std::string confirmText = "", cancelText = "";
    std::function<void()> onUnanswered = {};  // Called if the dialog closes without an answer.
};

struct MessageRequest {
    Ref<Object> owner = {};
    std::string msg = "";
    float seconds = 0;
};

// Calls a function. If it throws, logs the error as "NAME Get Err:...".
struct UiGuard {
    LogHelper& log;
    const char* name;

    bool operator()(const std::function<void()>& step) const;
};

// A type of request that screens can listen to. Errors of a handler are only logged.
template <typename... Request>
class UiAction {
public:
    UiAction(LogHelper& log, const char* name) : _guard{log, name} {}

    void Listen(const Owner& owner, std::function<void(const Request&...)> handler) {
        _event.Listen(owner,
                      [guard = _guard, handler](const Request&... request) { guard([&] { handler(request...); }); });
    }
    void Erase(const Owner& owner) { _event.Erase(owner); }
    void Raise(const Request&... request) { _event.Raise(request...); }

    // Calls a function. If it throws, logs the error and returns false.
    bool Guard(const std::function<void()>& step) const { return _guard(step); }

private:
    UiGuard _guard;
    Event<Request...> _event;
};

// Changes a text before it is shown. If there are several handlers, the last one's result is used.
class UiTextHook {
public:
    using Handler = std::function<std::string(const std::string&)>;

    void Listen(const Owner& owner, Handler handler);
    void Erase(const Owner& owner);
    std::string Apply(const std::string& text) const;

private:
    std::vector<std::pair<OwnerRef, Handler>> _handlers;
};

// Lets code without access to the screens ask for windows. Requests without a listener are dropped.
class CommonUiUtil {
    LogHelper& _log;

public:
    explicit CommonUiUtil(Scope& app);
    explicit CommonUiUtil(LogHelper& log) : _log(log) {}

    void ShowLoadingWindow(const LoadingRequest& request) { ShowLoadingAction.Raise(request); }
    void HideLoadingWindow(Ref<Object> owner = {}) { HideLoadingAction.Raise(owner); }
    void ShowDialogWindow(DialogRequest request);
    void ShowNewDialogWindow(DialogRequest request);
    void ShowMsg(MessageRequest request);
    void SetWaitSmsText(float waitSeconds) { WaitSmsTextAction.Raise(waitSeconds); }
    void OpenUlr(const std::string& url) { OpenUrlAction.Raise(url); }
    void AddFocusCheckAction(const std::function<void()>& onFocus) { FocusCheckAction.Raise(onFocus); }
    void OnApplicationQuit() { ApplicationQuit.Raise(); }
    // Quits because the player is not allowed to play now. See PlayLimits.
    void OnRealNameQuit() {
        RealNameQuit.Raise();
        OnApplicationQuit();
    }
    void OnOpenScene(const std::string& sceneName) { OpenScene.Raise(sceneName); }

    UiAction<LoadingRequest> ShowLoadingAction{_log, "ShowLoadingWindow"};
    UiAction<Ref<Object>> HideLoadingAction{_log, "HideLoadingWindow"};
    UiAction<DialogRequest> ShowDialogAction{_log, "ShowDialogAction"};
    UiAction<DialogRequest> ShowNewDialogAction{_log, "ShowNewDialogWindow"};
    UiAction<MessageRequest> ShowMsgAction{_log, "ShowMsg"};
    UiAction<float> WaitSmsTextAction{_log, "SetWaitSmsText"};
    UiAction<std::string> OpenUrlAction{_log, "OpenUlr"};
    // Asks the listener to call this function when the app is in front again.
    UiAction<std::function<void()>> FocusCheckAction{_log, "AddFocusCheckAction"};
    UiAction<> ApplicationQuit{_log, "ApplicationQuit"};
    UiAction<> RealNameQuit{_log, "RealNameQuit"};
    UiAction<std::string> OpenScene{_log, "OpenScene"};

    // Change the texts of messages and dialogs. If a handler throws, nothing is shown.
    UiTextHook FixMsgTextEvent, FixDialogTextEvent, FixNewDialogTextEvent;

private:
    template <typename Request>
    static void RaiseWithHook(UiAction<Request>& action, const Request& request, const UiTextHook& hook,
                              std::string& text);
};
