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

// The owner of each request is the object under which its window is to stand.
struct LoadingRequest {
    Ref<Object> owner = {};
    float destoryTime = 0;  // It closes itself after so many seconds.
    std::string extra = "";
};

struct DialogRequest {
    Ref<Object> owner = {};
    std::string title = "", content = "";
    std::function<void()> onConfirm = {}, onCancel = {};
    DialogOption option = DialogOption::Both;
    std::string confirmText = "", cancelText = "";  // Only ShowNewDialogWindow has them.
    std::function<void()> onUnanswered = {};        // It has ended without an answer. Else that cancels.
};

struct MessageRequest {
    Ref<Object> owner = {};
    std::string msg = "";
    float seconds = 0;
};

// Runs a step of a request, and logs its failure as "NAME Get Err:...".
struct UiGuard {
    LogHelper& log;
    const char* name;

    bool operator()(const std::function<void()>& step) const;
};

// A kind of request, for the screens to listen to. A handler that fails is logged, and the others still hear.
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

    // Runs what belongs to a request, such as the rewriting of its text. False when it failed, which is logged.
    bool Guard(const std::function<void()>& step) const { return _guard(step); }

private:
    UiGuard _guard;
    Event<Request...> _event;
};

// Rewrites a text before it is shown. Each handler gets the text as it came, and the last one's answer counts.
class UiTextHook {
public:
    using Handler = std::function<std::string(const std::string&)>;

    void Listen(const Owner& owner, Handler handler);
    void Erase(const Owner& owner);
    std::string Apply(const std::string& text) const;

private:
    std::vector<std::pair<OwnerRef, Handler>> _handlers;
};

// How code that knows no screen asks for one. A request without a listener is dropped. The scope has the kit's;
// the accounts have one of their own, with other handlers.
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
    // For real name, whose player may not go on. Unlike every other way out it ends his session.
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
    // Its request is what to run when the app is back in front.
    UiAction<std::function<void()>> FocusCheckAction{_log, "AddFocusCheckAction"};
    UiAction<> ApplicationQuit{_log, "ApplicationQuit"};
    UiAction<> RealNameQuit{_log, "RealNameQuit"};
    UiAction<std::string> OpenScene{_log, "OpenScene"};

    // For a message, and for the content of a dialog. When one fails, nothing is shown.
    UiTextHook FixMsgTextEvent, FixDialogTextEvent, FixNewDialogTextEvent;

private:
    template <typename Request>
    static void RaiseWithHook(UiAction<Request>& action, const Request& request, const UiTextHook& hook,
                              std::string& text);
};
