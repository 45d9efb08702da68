#include "meta/windows/pages/page_reader.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/task/workers.h"
#include "engine/text/regex.h"
#include "engine/text/strings.h"
#include "online/services/service_core.h"
#include "view/ui/framework/screens/eui_view_manager.h"

PageReader::PageReader(Scope& app, std::unique_ptr<WebView> browser)
    : _app(app), _mainThread(app.Need<MainThread>()), _browser(std::move(browser)) {}

void PageReader::Load(const std::string& address) {
    _isInBrowser = !IsOurs(address);
    if (_isInBrowser) return _browser->Load(address);
    const HttpRequest request{.url = address};
    Fetch(request);
}

void PageReader::LoadHTMLString(const std::string& html, const std::string& baseAddress) {
    _isInBrowser = false;
    BeginVisit(baseAddress);
    Arrive(html, baseAddress, 200);
}

void PageReader::EvaluateJavaScript(const std::string& script, ScriptDone done) {
    const auto cookie = Regex(R"(document\.cookie = 'session=([^;']+); path=/')").Match(script);
    const bool isKnown = !cookie.empty() && IsOurs(_address);
    if (isKnown) _session = cookie[1];
    _mainThread.Post([done = std::move(done), isKnown] { done(isKnown ? "0" : "-1", ""); });
}

bool PageReader::Show(bool fade, float seconds) {
    if (_isInBrowser) {
        _browser->handlers = handlers;
        return _browser->Show(fade, seconds);
    }
    if (_window) return false;
    auto& views = _app.Need<EUIViewManager>();
    _window = views.ShowUIView<WebPageView>("web_page_view", views.KeptCanvas());
    _window->closing.Listen(*this, [this] { Leave(); });
    _window->linkTapped.Listen(*this, [this](const std::string& link) { Follow(link, true); });
    _window->formSent.Listen(*this, [this](const WebPageView::Form& form) { Send(form); });
    Present();
    return true;
}

bool PageReader::Hide(bool, float) {
    if (!_window) return false;
    const Ref<WebPageView> window = std::exchange(_window, {});
    window->closing.Erase(*this);
    window->Close();
    return true;
}

bool PageReader::IsOurs(const std::string& address) const {
    const auto* services = _app.Find<PandrelServiceCore>();
    return services && WebOrigin::Of(address) == services->Http().Origin();
}

void PageReader::BeginVisit(std::string addressToRetry) {
    _visit.request_stop();
    _visit = std::stop_source();
    _addressToRetry = std::move(addressToRetry);
    _page.reset();
    _hasFailed = false;
    Present();
}

// Fetches a page or sends a form. If a form fails, trying again does not send it a second time.
Task<> PageReader::Fetch(HttpRequest request) {
    BeginVisit(request.method == HttpMethod::Get ? request.url : _address);
    const std::stop_token visit = _visit.get_token();
    request.timeout = std::chrono::seconds(20);
    request.maxResponseBytes = WebPage::MostBytes;

    HttpClient server = _app.Need<PandrelServiceCore>().Http();
    server.DefaultRequestHeaders().Remove("Authorization");
    server.DefaultRequestHeaders().Set("User-Agent", std::string(Miscs::Trim(userAgent)));
    if (!_session.empty()) server.DefaultRequestHeaders().Set("Cookie", "session=" + _session);
    const HttpOutcome outcome = co_await server.Send(std::move(request), visit);
    if (visit.stop_requested()) co_return;
    if (!outcome.IsOk()) co_return Fail(int(outcome.Error().kind), outcome.Error().message);

    const HttpResponse& response = outcome.Data();
    const bool isPage = response.headers.First("Content-Type").value_or("").starts_with("text/html");
    if (!isPage || !IsOurs(response.url)) co_return Fail(response.status, "not a page of the server");
    Arrive(response.body, response.url, response.status);
}

Task<> PageReader::Arrive(std::string html, std::string address, int status) {
    constexpr int ShortestStay = 1;  // In seconds. Slows down pages that forward to each other forever.
    const std::stop_token visit = _visit.get_token();
    std::optional<WebPage> page = co_await _app.Need<Workers>().Run(WebPage::Read, std::move(html));
    if (visit.stop_requested()) co_return;
    if (!page) co_return Fail(status, "the page is too large");

    _page = std::move(page);
    _address = std::move(address);
    Present();
    const std::optional<WebPage::Refresh> refresh = _page->refresh;
    if (const auto finished = handlers.pageFinished) finished(status, _address);
    if (!refresh) co_return;
    const bool isMessage = refresh->address.starts_with(WebMessage::OurScheme);
    co_await _mainThread.Delay(isMessage ? 0 : std::max(refresh->seconds, ShortestStay));
    if (!visit.stop_requested()) Follow(refresh->address, false);
}

void PageReader::Fail(int code, const std::string& message) {
    _hasFailed = true;
    Present();
    if (const auto failed = handlers.loadingError) failed(code, message, "");
}

void PageReader::Follow(const std::string& link, bool isTapped) {
    if (!_page) return;  // A second tap in the same frame.
    if (const auto message = WebMessage::OfLink(link)) {
        if (const auto received = handlers.messageReceived) received(*message);
        return;
    }
    const HttpRequest request{.url = ResolveUrl(_address, link).value_or("")};
    if (IsOurs(request.url)) {
        Fetch(request);
    } else if (isTapped) {
        _app.Need<Device>().OpenLink(request.url);
    }
}

void PageReader::Send(const WebPageView::Form& form) {
    const HttpRequest request{.method = HttpMethod::Post,
                              .url = ResolveUrl(_address, form.address).value_or(""),
                              .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                              .body = form.fields};
    if (_page && IsOurs(request.url)) Fetch(request);
}

void PageReader::Present() {
    if (!_window) return;
    if (_page) return _window->ShowPage(*_page);
    if (!_hasFailed) return _window->ShowWaiting();
    _window->ShowFailure([this] {
        const HttpRequest request{.url = _addressToRetry};
        Fetch(request);
    });
}

// Opens the closed window again if `shouldClose` refuses.
Task<> PageReader::Leave() {
    _window = {};
    co_await _mainThread.Delay(0);
    if (const auto shouldClose = handlers.shouldClose; shouldClose && !shouldClose()) Show(false, 0);
}

std::unique_ptr<WebView> PageReaderHost::CreateWebView() {
    auto reader = std::make_unique<PageReader>(_app, WebViewHost::CreateWebView());
    _cookiesCleared.Listen(*reader, [view = reader.get()] { view->ClearCookies(); });
    return reader;
}
