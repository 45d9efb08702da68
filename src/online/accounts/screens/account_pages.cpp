#include "online/accounts/screens/account_pages.h"

#include <fmt/format.h>

#include <utility>

#include "engine/cipher/crypt_util.h"
#include "online/services/service_settings.h"

namespace {

struct BoundEmailData {
    std::optional<std::string> email;
    RECORD(BoundEmailData, email)
};

std::string SessionScriptFor(const std::string& token) {
    const std::string statement = fmt::format("document.cookie = 'session={}; path=/';", token);
    return fmt::format("!document ? window.onload = function() {{ {0} }} : {0}", statement);
}

std::string ArgumentOfPage(const WebMessage& message, const std::string& name) {
    const auto argument = message.Args.find(name);
    return argument == message.Args.end() ? "" : argument->second;
}

std::string DataOfPage(const WebMessage& message) {
    if (!message.Args.contains("data")) return "";
    return CryptUtil::DecodeBase64(CryptUtil::ConvertBase64URL2Base64(ArgumentOfPage(message, "data"))).value_or("");
}

}  // namespace

AccountPages::AccountPages(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _settings(app.Need<ServiceSettings>()),
      _webView(app.Get<WebViewClient>()),
      _log(app.Get<ServicesLog>()) {}

void AccountPages::BindEmail() {
    if (!Open("/bind-email", &AccountPages::TakeBindingMessage)) return;
    _webView.OnPageLoadFinish.Listen(*_visit, [this](const WebViewClient::PageLoaded& page) {
        if (!MayTalkToPage()) return;
        _webView.OnPageLoadFinish.Erase(*_visit);
        LogLoad("webview load finish", page);
        RunSessionScript();
    });
    _webView.OnClosed.Listen(*_visit, [this] {
        const Visit ended = *std::exchange(_visit, std::nullopt);
        if (ended.state != "0") _state.Events.BindEmail(ended.state, ended.resultData);
    });
}

void AccountPages::LogOff() {
    if (!Open("/new-logoff-account", &AccountPages::TakeDeletionMessage)) return;
    _webView.OnPageLoadFinish.Listen(*_visit, [this](const WebViewClient::PageLoaded& page) {
        if (!MayTalkToPage()) return;
        LogLoad("webview loaq finish", page);
        RunSessionScript();
    });
    _webView.OnClosed.Listen(*_visit, [this] { _visit.reset(); });
}

std::string AccountPages::GetLogOffURL() const { return ProductionAddress() + "/logoff-account"; }

std::string AccountPages::CloudSaveWebUrl() const { return ProductionAddress() + "/zh/brass-moor/cloud-save"; }

std::string AccountPages::ProductionAddress() const {
    return _settings.accountPages.empty() ? _state.Core.Http().Origin().ToString() : _settings.accountPages;
}

std::string AccountPages::BaseAddress() const {
    const std::string& domain = _settings.internalDomain;
    const bool isInternal = !domain.empty() && _state.Core.Http().Origin().host.ends_with(domain);
    return isInternal ? _settings.internalAccountPages : ProductionAddress();
}

bool AccountPages::MayTalkToPage() const {
    const std::optional<WebOrigin> own = WebOrigin::Of(BaseAddress());
    return own && _webView.ShowsPageOf(*own) && _state.IsCurrentToken(_visit->token);
}

bool AccountPages::Open(const std::string& path, void (AccountPages::*take)(const Message&)) {
    const SdkContext& context = _state.Core.Context;
    const OverrideWebviewSetting setting{.OpenPdns = _state.Config.Distro.BuildConfig.usePDns,
                                         .WebviewOrientation = WebviewOrientation::Portrait,
                                         .IsFade = true,
                                         .IsShowToolBar = true};
    const bool wasBusy = _webView.IsShowing();
    _webView.ShowOrCreateWebview(
        fmt::format("{}/loading?redirectTo={}?distroId={}", BaseAddress(), path, context.DistroId()), setting);
    if (wasBusy || !_webView.IsShowing()) return false;

    _visit.emplace(Visit{{}, context.Token()});
    _webView.OnJSMessageReceived.Listen(*_visit, [this, take](const Message& message) {
        if (!MayTalkToPage()) return;
        _log.Log(
            fmt::format("webview message received WebViewClient{}, message: {}", WebViewClient::TAG, message.Path));
        if (message.Path != "refresh-token") return (this->*take)(message);
        _log.Log("received refresh-token message, login again");
        RunSessionScript();
    });
    return true;
}

// Leaves out the query, which may contain what the player typed into a form.
void AccountPages::LogLoad(std::string_view heading, const WebViewClient::PageLoaded& page) {
    _log.Log(fmt::format("{} WebViewClient{} ,statusCode:{} url:{}", heading, WebViewClient::TAG, page.statusCode,
                         page.address.substr(0, page.address.find('?'))));
}

void AccountPages::RunSessionScript() {
    _webView.EvaluateJavaScript(SessionScriptFor(_visit->token), [](const WebViewClient::JSEvaluateResult& result) {
        result.IsOk ? LogInfo("执行 JS 成功 {} {}", result.ResultCode, result.Extra) : LogInfo("执行 JS 失败");
    });
}

void AccountPages::TakeBindingMessage(const Message& message) {
    if (message.Path != "send-message") return;
    const std::string action = ArgumentOfPage(message, "action-name");
    if (action == "bind-email-success") {
        const std::string data = DataOfPage(message);
        _log.Log("received bind-email-succes message, Invoke OnBindEmail Detatils:" + data);
        TakeBoundEmail(data);
        _visit->state = "0";
        _visit->resultData = data;
        _state.Events.BindEmail("0", data);
    } else if (action == "bind-email-failure") {
        _visit->state = "1";
        _visit->resultData = DataOfPage(message);
        _log.Log("received bind-email-failure message, detatils:" + _visit->resultData);
    }
}

void AccountPages::TakeBoundEmail(const std::string& data) try {
    const std::optional<BoundEmailData> bound = ReadMessage<BoundEmailData>(data, PlainJson);
    if (!bound) return;
    if (!bound->email) return _log.LogError("发生错误: the page has named no address");
    _state.State.User.Email = *bound->email;
} catch (const JsonError& error) {
    _log.LogError(fmt::format("JSON 格式错误: {}", error.what()));
}

void AccountPages::TakeDeletionMessage(const Message& message) {
    if (message.Path != "logoff-finished") return;
    _log.Log("received logoff-finished message, logout");
    _state.Logout();
}
