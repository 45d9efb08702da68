#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/task/event.h"
#include "online/platform/http/web_origin.h"
#include "online/services/web_view/web_view.h"
#include "online/services/web_view/web_view_settings.h"

class LogUtils;
class MainThread;

// Shows web pages inside the app, one at a time. All share the app's, so code that gives a page a secret or obeys its
// messages asks ShowsPageOf first, and stops listening when it is closed.
class WebViewClient {
public:
    static constexpr std::string_view Version = "1.0.1";
    static constexpr const char* TAG = "WebviewProxy";

    using JSMessage = WebMessage;
    struct JSEvaluateResult {
        bool IsOk = false;
        std::string ResultCode, Extra;
    };
    struct PageLoaded {
        int statusCode = 0;
        std::string address;
    };
    struct PageError {
        int code = 0;
        std::string message;
    };
    using Override = std::optional<OverrideWebviewSetting>;

    // Handlers that may keep a page open when it asks to close. All are asked, and the last one's answer counts.
    class ShouldCloseHandlers {
    public:
        void Listen(const Owner& owner, std::function<bool()> mayClose);
        void Erase(const Owner& owner);
        std::optional<bool> Ask() const;

    private:
        std::vector<std::pair<OwnerRef, std::function<bool()>>> _handlers;
    };

    // The app's: it covers the screen, tells pages what the distribution wants, and obeys their message "close".
    explicit WebViewClient(Scope& app);
    WebViewClient(Scope& app, WebviewSetting setting);

    // Loads and shows an http or https address, unless a page is open already.
    void ShowOrCreateWebview(const std::string& address, const Override& override = {});

    // ShowOrCreateWebview in two steps. A hidden page still counts as open.
    void Load(const std::string& address);
    void LoadHTMLString(const std::string& html, const std::string& baseAddress);
    void Show(const Override& override = {});
    bool Hide();

    // Closes without asking the handlers, and leaves a fresh hidden view. Also from inside a handler.
    void Close();

    bool IsShowing() const { return _isShowing; }
    bool ShowsPageOf(const WebOrigin& origin) const { return _view && WebOrigin::Of(_view->Address()) == origin; }

    // The data of a script that touches the cookies is withheld: it would hold the session.
    void EvaluateJavaScript(const std::string& script, std::function<void(const JSEvaluateResult&)> handler = {});

    void UpdateFrame();
    void SetPauseUpdateFrame(bool pause);
    void CleanCache();
    void ClearCookies() { _host.ClearCookies(); }
    void SetWebviewLogState(bool open, int level);

    // What the screen returns to after a page, and its long and its short side.
    void SetGameOrientationAndSize(GameOrientation orientation, int width, int height);
    bool IsLandscape(ScreenOrientation orientation) const;
    bool IsTheSameOrientatio(ScreenOrientation screen, GameOrientation game) const;

    // 0 and "" where the user agent does not name it.
    int GetChromeBigVersionByUA(std::string_view userAgent) const;
    std::string GetChromeVersionByUA(std::string_view userAgent) const;

    WebView& GetOrCreateWebView();
    WebView* GetWebView() const { return _view.get(); }

    Event<PageLoaded> OnPageLoadFinish;
    Event<PageError> OnPageLoadError;
    Event<JSMessage> OnJSMessageReceived;
    Event<ScreenOrientation> OnOrientationChangedEvent;
    ShouldCloseHandlers OnWebviewShouldClose;
    Event<> OnClosed;  // Whichever way.

private:
    void ApplySettings(WebView& view) const;
    void AttachSettingOverride(const Override& override);
    void FitToScreen(WebviewOrientation wanted);
    void RestoreOrientation();
    Task<> WatchOrientation(const Owner& whileOpen);

    WebView& ViewWithHandlers();
    void Open(const Override& override);
    bool OnShouldClose();
    void OnMessageReceived(JSMessage message);
    void ReleaseWebView();
    Task<> DestroyLater(const Owner& client, std::unique_ptr<WebView> view);

    bool HasView() const;
    void Log(std::string_view line) const;

    MainThread& _mainThread;
    WebViewHost& _host;
    LogUtils& _log;
    const WebviewSetting _setting;
    GameOrientation _gameOrientation = GameOrientation::Portrait;
    int _gameWidth = 0, _gameHeight = 0;
    std::unique_ptr<WebView> _view;
    bool _isShowing = false;
    Owner _life, _whileOpen;
};
