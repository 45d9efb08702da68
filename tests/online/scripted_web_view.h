#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/services/web_view/web_view.h"

// A web view without a browser. The test acts as the page.
struct ScriptedWebView : WebView {
    void Load(const std::string& newAddress) override { address = newAddress; }
    void LoadHTMLString(const std::string&, const std::string& baseAddress) override { address = baseAddress; }
    void EvaluateJavaScript(const std::string& script, ScriptDone done) override {
        scripts.push_back(script);
        finishScript = std::move(done);
    }
    std::string Address() const override { return address; }
    bool Show(bool, float) override { return !std::exchange(shown, true); }
    bool Hide(bool, float) override { return std::exchange(shown, false); }
    void UpdateFrame() override { ++frameUpdates; }

    // Pretends that the page has moved to this address.
    void Arrive(const std::string& at) {
        address = at;
        if (const auto finished = handlers.pageFinished) finished(200, at);
    }
    void Send(const std::string& path, std::map<std::string, std::string> arguments = {}) {
        WebMessage message{"ardentide://" + path, "ardentide", path, std::move(arguments)};
        for (const auto& [name, value] : message.Args) message.RawMessage += "&" + name + "=" + value;
        if (const auto received = handlers.messageReceived) received(message);
    }
    bool AskToClose() {
        const auto shouldClose = handlers.shouldClose;
        return shouldClose && shouldClose();
    }

    std::string address;
    bool shown = false;
    int frameUpdates = 0;
    std::vector<std::string> scripts;
    ScriptDone finishScript;  // For the last script.
};

// Creates ScriptedWebView objects on a screen that can rotate. Must be made before the app's WebViewClient.
struct ScriptedWebViews : WebViewHost {
    explicit ScriptedWebViews(Scope& app) : WebViewHost(app) { app.Lend<WebViewHost>(*this); }

    std::unique_ptr<WebView> CreateWebView() override {
        auto view = std::make_unique<ScriptedWebView>();
        newest = view.get();
        return view;
    }
    ScreenOrientation Orientation() const override { return orientations.back(); }
    void SetOrientation(ScreenOrientation orientation) override { orientations.push_back(orientation); }
    Vector2 ScreenSize() const override { return {1280, 720}; }

    ScriptedWebView* newest = nullptr;
    std::vector<ScreenOrientation> orientations{ScreenOrientation::AutoRotation};  // Every orientation so far.
};
