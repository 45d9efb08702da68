#include "online/services/web_view/web_view.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/screen/screen.h"
#include "engine/task/main_thread.h"
#include "engine/text/strings.h"

namespace {

class DeviceBrowserView : public WebView, public Owner {
public:
    explicit DeviceBrowserView(Scope& app) : _device(app.Get<Device>()), _mainThread(app.Need<MainThread>()) {}

    void Load(const std::string& address) override { _address = address; }
    void LoadHTMLString(const std::string&, const std::string&) override { _address.clear(); }
    void EvaluateJavaScript(const std::string&, ScriptDone done) override {
        _mainThread.Post([done = std::move(done)] { done("-1", ""); });
    }
    std::string Address() const override { return ""; }

    bool Show(bool, float) override {
        if (_address.empty()) {
            LogWarning("A browser takes no page without an address");
        } else {
            _device.OpenLink(_address);
        }
        AskToClose();
        return true;
    }
    bool Hide(bool, float) override { return false; }

private:
    Task<> AskToClose() {
        co_await _mainThread.Delay(0);
        if (const auto shouldClose = handlers.shouldClose) shouldClose();
    }

    Device& _device;
    MainThread& _mainThread;
    std::string _address;
};

std::pair<std::string_view, std::string_view> CutAt(std::string_view text, char sign) {
    const size_t place = std::min(text.find(sign), text.size());
    return {text.substr(0, place), text.substr(std::min(place + 1, text.size()))};
}

}  // namespace

std::optional<WebMessage> WebMessage::OfLink(const std::string& link) {
    if (!link.starts_with(OurScheme)) return std::nullopt;
    const auto [path, query] = CutAt(std::string_view(link).substr(OurScheme.size()), '?');
    WebMessage message{link, std::string(OurScheme.substr(0, OurScheme.find(':'))), std::string(path), {}};
    for (const std::string_view argument : Miscs::Split(query, '&')) {
        const auto [name, value] = CutAt(argument, '=');
        if (!name.empty()) message.Args.emplace(name, value);
    }
    return message;
}

std::unique_ptr<WebView> WebViewHost::CreateWebView() { return std::make_unique<DeviceBrowserView>(_app); }

Vector2 WebViewHost::ScreenSize() const {
    const Screen* screen = _app.Find<Screen>();
    return screen ? Vector2{float(screen->Width()), float(screen->Height())} : Vector2();
}
