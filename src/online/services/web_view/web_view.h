#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/math/color.h"
#include "engine/math/rect.h"
#include "engine/object/ref.h"
#include "engine/text/named_enum.h"

class Object;
class Scope;

ENUM(ScreenOrientation, Portrait = 1, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation);

// What a page tells the game, as a link in a scheme of ours: "ardentide://send-message?data=1".
struct WebMessage {
    static constexpr std::string_view OurScheme = "ardentide://";

    // Nullopt for a link in another scheme. Names and values stand in it as they are.
    static std::optional<WebMessage> OfLink(const std::string& link);

    std::string RawMessage;  // It may hold anything: never log it.
    std::string Scheme, Path;
    std::map<std::string, std::string> Args;
};

// Whatever shows one page after another. It calls copies of its handlers, on the main thread and never inside a call.
class WebView {
public:
    struct Handlers {
        std::function<bool()> shouldClose;  // On true the view is about to be destroyed.
        std::function<void(const WebMessage&)> messageReceived;
        std::function<void(int statusCode, const std::string& address)> pageFinished;
        std::function<void(int code, const std::string& message, const std::string& payload)> loadingError;
    };

    // The code "0" is success.
    using ScriptDone = std::function<void(const std::string& resultCode, const std::string& data)>;

    virtual ~WebView() = default;

    virtual void Load(const std::string& address) = 0;
    virtual void LoadHTMLString(const std::string& html, const std::string& baseAddress) = 0;
    virtual void EvaluateJavaScript(const std::string& script, ScriptDone done) = 0;

    // Of the page that is there now, after all redirects and links.
    virtual std::string Address() const = 0;

    // False when it is so already.
    virtual bool Show(bool fade, float seconds) = 0;
    virtual bool Hide(bool fade, float seconds) = 0;

    virtual void UpdateFrame() {}
    virtual void CleanCache() {}

    Handlers handlers;  // Each may be empty.

    Rect frame;
    Ref<Object> referenceRect;  // An element to follow, in place of the frame.
    bool pauseUpdateFrame = false;
    bool showToolbar = false, useWideViewPort = false, showSpinnerWhileLoading = false, calloutEnabled = true;
    Color backgroundColor;
    std::string userAgent;
};

// Makes web views, and has what they share with each other and with the screen. A platform lends its own to the app's
// scope. The views of this one hand each address to the device's browser and then ask to close.
class WebViewHost {
public:
    static constexpr int LogOff = 99;

    explicit WebViewHost(Scope& app) : _app(app) {}
    virtual ~WebViewHost() = default;

    virtual std::unique_ptr<WebView> CreateWebView();
    virtual void ClearCookies() {}

    // A desktop's window does not turn.
    virtual ScreenOrientation Orientation() const { return ScreenOrientation::AutoRotation; }
    virtual void SetOrientation(ScreenOrientation) {}
    virtual Vector2 ScreenSize() const;

    bool fullScreen = false;  // Read when a view is made.
    bool allowInlinePlay = false, allowAutoPlay = false, useHttpDns = false;
    int logLevel = LogOff;

private:
    Scope& _app;
};
