#pragma once

#include <memory>
#include <optional>
#include <stop_token>
#include <string>

#include "engine/task/event.h"
#include "meta/windows/pages/web_page_view.h"
#include "online/services/web_view/web_view.h"

class MainThread;
struct HttpRequest;

// Shows pages of the game's own server. Opens other pages in the device's browser.
class PageReader : public WebView, public Owner {
public:
    PageReader(Scope& app, std::unique_ptr<WebView> browser);
    ~PageReader() override { _visit.request_stop(); }

    void Load(const std::string& address) override;
    void LoadHTMLString(const std::string& html, const std::string& baseAddress) override;
    // Runs only the script that sets the session cookie. Any other script fails.
    void EvaluateJavaScript(const std::string& script, ScriptDone done) override;
    std::string Address() const override { return _address; }

    bool Show(bool fade, float seconds) override;
    bool Hide(bool fade, float seconds) override;

    void ClearCookies() { _session.clear(); }

private:
    bool IsOurs(const std::string& address) const;

    // Cancels whatever is still running for the last page.
    void BeginVisit(std::string addressToRetry);
    Task<> Fetch(HttpRequest request);
    Task<> Arrive(std::string html, std::string address, int status);
    void Fail(int code, const std::string& message);

    void Follow(const std::string& link, bool isTapped);
    void Send(const WebPageView::Form& form);
    void Present();
    Task<> Leave();

    Scope& _app;
    MainThread& _mainThread;
    const std::unique_ptr<WebView> _browser;
    bool _isInBrowser = false;

    std::stop_source _visit;
    std::string _address, _addressToRetry;
    std::optional<WebPage> _page;
    bool _hasFailed = false;
    std::string _session;
    Ref<WebPageView> _window;
};

// Creates the app's page readers. The host must exist before the WebViewClient, which uses it.
class PageReaderHost : public WebViewHost {
public:
    explicit PageReaderHost(Scope& app) : WebViewHost(app), _app(app) { app.Lend<WebViewHost>(*this); }

    std::unique_ptr<WebView> CreateWebView() override;
    void ClearCookies() override { _cookiesCleared.Raise(); }

private:
    Scope& _app;
    Event<> _cookiesCleared;
};
