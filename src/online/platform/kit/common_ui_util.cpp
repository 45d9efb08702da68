#include "online/platform/kit/common_ui_util.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"

bool UiGuard::operator()(const std::function<void()>& step) const {
    try {
        step();
        return true;
    } catch (const std::exception& failure) {
        log.LogError(fmt::format("{} Get Err:{}", name, failure.what()));
        return false;
    }
}

void UiTextHook::Listen(const Owner& owner, Handler handler) {
    Erase(owner);
    _handlers.emplace_back(owner, std::move(handler));
}

void UiTextHook::Erase(const Owner& owner) {
    std::erase_if(_handlers, [&](const auto& handler) { return handler.first == owner || !handler.first.Alive(); });
}

std::string UiTextHook::Apply(const std::string& text) const {
    std::string result = text;
    for (const auto& [owner, handler] : std::vector(_handlers)) {
        if (owner.Alive()) result = handler(text);
    }
    return result;
}

CommonUiUtil::CommonUiUtil(Scope& app) : CommonUiUtil(app.Get<KitLog>()) {}

template <typename Request>
void CommonUiUtil::RaiseWithHook(UiAction<Request>& action, const Request& request, const UiTextHook& hook,
                                 std::string& text) {
    if (action.Guard([&] { text = hook.Apply(text); })) action.Raise(request);
}

void CommonUiUtil::ShowDialogWindow(DialogRequest request) {
    RaiseWithHook(ShowDialogAction, request, FixDialogTextEvent, request.content);
}

void CommonUiUtil::ShowNewDialogWindow(DialogRequest request) {
    RaiseWithHook(ShowNewDialogAction, request, FixNewDialogTextEvent, request.content);
}

void CommonUiUtil::ShowMsg(MessageRequest request) {
    RaiseWithHook(ShowMsgAction, request, FixMsgTextEvent, request.msg);
}
