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

// Shows web pages. Check ShowsPageOf before you give a page a secret or act on its messages.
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

    // Handlers that decide whether a page may close. All are called, and the last answer counts.
    class ShouldCloseHandlers {
    public:
        void Listen(const Owner& owner, std::function<bool()> mayClose);
        void Erase(const Owner& owner);
        std::optional<bool> Ask() const;

    private:
        std::vector<std::pair<OwnerRef, std::function<bool()>>> _handlers;
    };

    // The app's client. Closes a page that sends the message "close".
    explicit WebViewClient(Scope& app);
    WebViewClient(Scope& app, WebviewSetting setting);

    // Loads and shows an http or https address. Does nothing if a page is already open.
    void ShowOrCreateWebview(const std::string& address, const Override& override = {});

    // These load, show and hide a page separately. After Hide, the page still counts as open.
    void Load(const std::string& address);
    void LoadHTMLString(const std::string& html, const std::string& baseAddress);
    void Show(const Override& override = {});
    bool Hide();

    // Closes the page without asking the handlers, and creates a new hidden view. A handler may call it.
    void Close();

    bool IsShowing() const { return _isShowing; }
    bool ShowsPageOf(const WebOrigin& origin) const { return _view && WebOrigin::Of(_view->Address()) == origin; }

    // If the script uses cookies, the result contains no data, because it could contain the session.
    void EvaluateJavaScript(const std::string& script, std::function<void(const JSEvaluateResult&)> handler = {});

    void UpdateFrame();
    void SetPauseUpdateFrame(bool pause);
    void CleanCache();
    void ClearCookies() { _host.ClearCookies(); }
    void SetWebviewLogState(bool open, int level);

    // Sets the orientation to restore after a page, and the lengths of the screen's long and short sides.
    void SetGameOrientationAndSize(GameOrientation orientation, int width, int height);
    bool IsLandscape(ScreenOrientation orientation) const;
    bool IsTheSameOrientatio(ScreenOrientation screen, GameOrientation game) const;

    // Return 0 and "" if the user agent names no version of Chrome.
    int GetChromeBigVersionByUA(std::string_view userAgent) const;
    std::string GetChromeVersionByUA(std::string_view userAgent) const;

    WebView& GetOrCreateWebView();
    WebView* GetWebView() const { return _view.get(); }

    Event<PageLoaded> OnPageLoadFinish;
    Event<PageError> OnPageLoadError;
    Event<JSMessage> OnJSMessageReceived;
    Event<ScreenOrientation> OnOrientationChangedEvent;
    ShouldCloseHandlers OnWebviewShouldClose;
    Event<> OnClosed;  // Raised no matter who has closed the page.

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
