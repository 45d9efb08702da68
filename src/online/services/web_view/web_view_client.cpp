#include "online/services/web_view/web_view_client.h"

#include <algorithm>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/cipher/crypt_util.h"
#include "engine/task/main_thread.h"
#include "engine/text/numbers.h"
#include "engine/text/regex.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/log/log_utils.h"
#include "settings.h"

namespace {

constexpr float WebViewTransitionSeconds = 0.4f;

WebviewSetting WebviewSettingOf(const DistroInfo& distro) {
    const char* passwords = distro.AdditionalRules.UseComplexPasswordCheck ? " ComplexPassword" : "";
    return {.OpenPdns = distro.BuildConfig.usePDns,
            .UserAgent = fmt::format(" Pdwv/{}{}", WebViewClient::Version, passwords)};
}

// Allows only http and https. Other schemes could read files or run scripts in the current page.
bool MayOpenInWebView(const std::string& address) {
    if (WebOrigin::Of(address)) return true;
    LogError("The url you want open with webview {}", address.empty() ? "IsNullOrEmpty" : "is neither http nor https");
    return false;
}

}  // namespace

void WebViewClient::ShouldCloseHandlers::Listen(const Owner& owner, std::function<bool()> mayClose) {
    Erase(owner);
    _handlers.emplace_back(owner, std::move(mayClose));
}

void WebViewClient::ShouldCloseHandlers::Erase(const Owner& owner) {
    std::erase_if(_handlers, [&](const auto& handler) { return handler.first == owner || !handler.first.Alive(); });
}

std::optional<bool> WebViewClient::ShouldCloseHandlers::Ask() const {
    std::optional<bool> answer;
    for (const auto& handler : std::vector(_handlers)) {
        if (handler.first.Alive()) Guarded("A listener failed", [&] { answer = handler.second(); });
    }
    return answer;
}

WebViewClient::WebViewClient(Scope& app)
    : WebViewClient(app, WebviewSettingOf(app.Get<SdkConfigManager>().gameConfig().Distro)) {
    const Vector2 size = _host.ScreenSize();
    const bool landscape = IsLandscape(_host.Orientation());
    SetGameOrientationAndSize(landscape ? GameOrientation::LandscapeAuto : GameOrientation::PortraitAuto,
                              int(std::max(size.x, size.y)), int(std::min(size.x, size.y)));
    OnJSMessageReceived.Listen(_life, [this](const JSMessage& message) {
        if (message.Path != "close") return;
        LogInfo("received close webview message");
        Close();
    });
}

WebViewClient::WebViewClient(Scope& app, WebviewSetting setting)
    : _mainThread(app.Need<MainThread>()),
      _host(app.Get<WebViewHost>()),
      _log(app.Get<LogUtils>()),
      _setting(std::move(setting)) {
    GetOrCreateWebView();
}

void WebViewClient::ShowOrCreateWebview(const std::string& address, const Override& override) {
    if (_isShowing) return LogWarning("Webview Is Already Open");
    if (!MayOpenInWebView(address)) return;
    WebView& view = ViewWithHandlers();
    AttachSettingOverride(override);
    view.Load(address);
    Open(override);
}

void WebViewClient::Load(const std::string& address) {
    if (MayOpenInWebView(address)) ViewWithHandlers().Load(address);
}

void WebViewClient::LoadHTMLString(const std::string& html, const std::string& baseAddress) {
    if (html.empty()) return LogError("The htmlString you want open with webview IsNullOrEmpty");
    ViewWithHandlers().LoadHTMLString(html, baseAddress);
}

void WebViewClient::Show(const Override& override) {
    if (!HasView()) return;
    const bool wasShowing = _isShowing;
    if (!wasShowing) AttachSettingOverride(override);
    Open(override);
    if (wasShowing) LogWarning("Webview Is Already Open");
}

bool WebViewClient::Hide() {
    if (!HasView()) return false;
    _view->showToolbar = false;
    return _view->Hide(false, WebViewTransitionSeconds);
}

void WebViewClient::Close() {
    _view ? ReleaseWebView() : Log("Call Close API ,But Has Auto Release By ");
    GetOrCreateWebView();
}

void WebViewClient::EvaluateJavaScript(const std::string& script,
                                       std::function<void(const JSEvaluateResult&)> handler) {
    if (!HasView()) return;
    const bool withheld = script.find("document.cookie") != script.npos;
    _view->EvaluateJavaScript(script, [withheld, handler](const std::string& code, const std::string& data) {
        if (handler) handler({code == "0", code, withheld ? "" : data});
    });
}

void WebViewClient::UpdateFrame() {
    if (HasView()) _view->UpdateFrame();
}

void WebViewClient::SetPauseUpdateFrame(bool pause) {
    if (HasView()) _view->pauseUpdateFrame = pause;
}

void WebViewClient::CleanCache() {
    if (HasView()) _view->CleanCache();
}

void WebViewClient::SetWebviewLogState(bool open, int level) {
    _host.logLevel = open ? level : WebViewHost::LogOff;
    _log.SetLogEnbale(TAG, open);
}

int WebViewClient::GetChromeBigVersionByUA(std::string_view userAgent) const {
    const auto match = Regex(R"(Chrome/(\d+))").Match(userAgent);
    int version = 0;
    if (!match.empty() && TypeParse::TryParse(match[1], version)) Log(fmt::format("Chrome version {}", version));
    return version;
}

std::string WebViewClient::GetChromeVersionByUA(std::string_view userAgent) const {
    const auto match = Regex(R"(Chrome/(\d+\.\d+\.\d+\.\d+))").Match(userAgent);
    if (match.empty()) return "";
    Log(fmt::format("Chrome version {}", match[1]));
    return std::string(match[1]);
}

WebView& WebViewClient::GetOrCreateWebView() {
    if (_view) return *_view;
    Log("UWebView is NUll, Start Create");
    _host.fullScreen = _setting.IsFullScreen;
    _host.allowInlinePlay = _setting.IsAllowInlinePlay;
    _host.allowAutoPlay = _setting.IsAutoPlay;
    Log(fmt::format("SetAllowAutoPlay:{}", _setting.IsAutoPlay ? "True" : "False"));
    _host.useHttpDns = _setting.OpenPdns;
    _view = _host.CreateWebView();
    _host.fullScreen = false;
    ApplySettings(*_view);
    return *_view;
}

WebView& WebViewClient::ViewWithHandlers() {
    WebView& view = GetOrCreateWebView();
    view.handlers.shouldClose = [this] { return OnShouldClose(); };
    view.handlers.messageReceived = [this](const JSMessage& message) { OnMessageReceived(message); };
    view.handlers.pageFinished = [this](int statusCode, const std::string& address) {
        OnPageLoadFinish.Raise({statusCode, address});
    };
    view.handlers.loadingError = [this](int code, const std::string& message, const std::string& payload) {
        Log(fmt::format("The page did not load: {} {} {}", code, message, payload));
        OnPageLoadError.Raise({code, message});
    };
    return view;
}

void WebViewClient::Open(const Override& override) {
    if (!std::exchange(_isShowing, true)) WatchOrientation(_whileOpen);
    _view->Show(override ? override->IsFade : _setting.IsFade, WebViewTransitionSeconds);
}

bool WebViewClient::OnShouldClose() {
    if (const std::optional<bool> mayClose = OnWebviewShouldClose.Ask()) {
        Log(fmt::format("External OnWebviewShouldClose callback override flag {}", *mayClose ? "True" : "False"));
        if (!*mayClose) return false;
    }
    if (_view) ReleaseWebView();
    return true;
}

void WebViewClient::OnMessageReceived(JSMessage message) {
    if (const auto promotion = message.Args.find("promote_custom_data"); promotion != message.Args.end()) {
        Guarded("The promotion data cannot be deciphered", [&] {
            message.Args["data"] = CryptUtil::DecryptAESBase64URL(promotion->second, Settings::PromotionKey);
        });
    }
    Log(fmt::format("A message with the path {} in the scheme {}", message.Path, message.Scheme));
    OnJSMessageReceived.Raise(message);
}

void WebViewClient::ReleaseWebView() {
    Log("Releasing the web view");
    _view->handlers = {};
    _view->Hide(false, 0);
    RestoreOrientation();
    _whileOpen.EndOwned();
    DestroyLater(_life, std::move(_view));
    _isShowing = false;
    Log("The web view is released");
    OnClosed.Raise();
}

// Destroys the view in the next frame, because one of its handlers may still be running.
Task<> WebViewClient::DestroyLater(const Owner&, std::unique_ptr<WebView> view) {
    co_await _mainThread.Delay(0);
    view.reset();
}

bool WebViewClient::HasView() const {
    if (!_view) LogWarning("Webview is null");
    return _view != nullptr;
}

void WebViewClient::Log(std::string_view line) const { _log.ShowLog(TAG, line); }
