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

// A message from a web page to the game, sent as a link such as "ardentide://send-message?data=1".
struct WebMessage {
    static constexpr std::string_view OurScheme = "ardentide://";

    // Nullopt if the link has another scheme. Names and values are not unescaped.
    static std::optional<WebMessage> OfLink(const std::string& link);

    std::string RawMessage;  // May contain anything, so never log it.
    std::string Scheme, Path;
    std::map<std::string, std::string> Args;
};

// Shows web pages, one at a time. Handlers run on the main thread, never during a call such as Load or Show.
class WebView {
public:
    struct Handlers {
        // Returns false if the page must stay open.
        std::function<bool()> shouldClose;
        std::function<void(const WebMessage&)> messageReceived;
        std::function<void(int statusCode, const std::string& address)> pageFinished;
        std::function<void(int code, const std::string& message, const std::string& payload)> loadingError;
    };

    // The result code "0" means success.
    using ScriptDone = std::function<void(const std::string& resultCode, const std::string& data)>;

    virtual ~WebView() = default;

    virtual void Load(const std::string& address) = 0;
    virtual void LoadHTMLString(const std::string& html, const std::string& baseAddress) = 0;
    virtual void EvaluateJavaScript(const std::string& script, ScriptDone done) = 0;

    // The address of the present page, after redirects and links. "" if it is unknown.
    virtual std::string Address() const = 0;

    // Return false if nothing changes.
    virtual bool Show(bool fade, float seconds) = 0;
    virtual bool Hide(bool fade, float seconds) = 0;

    virtual void UpdateFrame() {}
    virtual void CleanCache() {}

    Handlers handlers;  // Each may be empty.

    Rect frame;
    Ref<Object> referenceRect;  // An element to follow, instead of `frame`.
    bool pauseUpdateFrame = false;
    bool showToolbar = false, useWideViewPort = false, showSpinnerWhileLoading = false, calloutEnabled = true;
    Color backgroundColor;
    std::string userAgent;
};

// Creates web views. This base class opens each address in the device's browser.
class WebViewHost {
public:
    static constexpr int LogOff = 99;

    explicit WebViewHost(Scope& app) : _app(app) {}
    virtual ~WebViewHost() = default;

    virtual std::unique_ptr<WebView> CreateWebView();
    virtual void ClearCookies() {}

    // These defaults are for a desktop, where the window does not rotate.
    virtual ScreenOrientation Orientation() const { return ScreenOrientation::AutoRotation; }
    virtual void SetOrientation(ScreenOrientation) {}
    virtual Vector2 ScreenSize() const;

    bool fullScreen = false;  // The base class ignores this and the next settings.
    bool allowInlinePlay = false, allowAutoPlay = false, useHttpDns = false;
    int logLevel = LogOff;

private:
    Scope& _app;
};
