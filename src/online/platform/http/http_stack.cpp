#include "online/platform/http/http_stack.h"

#include <chrono>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/task/waiting.h"
#include "engine/text/strings.h"

namespace {

constexpr int MaxHttpRedirects = 10;
constexpr double HttpDnsPatienceSeconds = 2;

// Adds the response's cookies to the request that follows the redirect.
void CarryCookies(HttpRequest& request, const HttpResponse& response) {
    for (const auto& [header, line] : response.headers) {
        if (!Miscs::EqualsIgnoringCase(header, "Set-Cookie")) continue;
        std::string cookies = line.substr(0, line.find(';'));
        const std::string nameAndSign = cookies.substr(0, cookies.find('=') + 1);
        if (nameAndSign.empty()) continue;
        const std::string sent = request.headers.First("Cookie").value_or("");
        for (const std::string_view part : Miscs::Split(sent, ';')) {
            const std::string_view other = Miscs::Trim(part);
            if (!other.empty() && !other.starts_with(nameAndSign)) cookies.append("; ").append(other);
        }
        request.headers.Set("Cookie", cookies);
    }
}

// Changes the request to follow the redirect. False if there is no redirect or it is not allowed.
bool FollowRedirect(HttpRequest& request, const WebOrigin& from, const HttpResponse& response) {
    const bool repeats = response.status == 307 || response.status == 308;
    const bool fetches = response.status >= 301 && response.status <= 303;
    const auto location = response.headers.First("Location");
    if (!location || !(repeats || fetches)) return false;

    const auto url = ResolveUrl(request.url, *location);
    const auto to = WebOrigin::Of(url.value_or(""));
    if (!to || (from.secure && !to->secure) || (repeats && !request.body.empty() && *to != from)) return false;

    request.url = *url;
    if (*to != from) {
        for (const char* secret : {"Authorization", "Cookie"}) request.headers.Remove(secret);
    } else {
        CarryCookies(request, response);
    }
    if (fetches) {
        request.method = HttpMethod::Get;
        request.body.clear();
        for (const char* ofBody : {"Content-Type", "Content-Encoding"}) request.headers.Remove(ofBody);
    }
    return true;
}

}  // namespace

HttpStack::HttpStack(MainThread& mainThread, std::filesystem::path rootsFile)
    : _mainThread(mainThread), _rootsFile(std::move(rootsFile)), _resolver(mainThread), _transfers(mainThread) {}

Task<HttpOutcome> HttpStack::Send(HttpRequest request, std::stop_token stop) {
    return Send(std::move(request), HttpRoute(), std::move(stop));
}

Task<HttpOutcome> HttpStack::Send(HttpRequest request, HttpRoute route, std::stop_token stop) {
    using Kind = HttpFailure::Kind;
    using Clock = std::chrono::steady_clock;
    const auto deadline = Clock::now() + request.timeout;
    for (int redirects = 0; redirects <= MaxHttpRedirects; ++redirects) {
        const std::optional<WebOrigin> origin = WebOrigin::Of(request.url);
        if (!origin) co_return HttpFailure{Kind::BadAddress, "not an http or https address"};
        if (!origin->secure && !origin->IsLoopback()) {
            co_return HttpFailure{Kind::BadAddress, origin->host + ": plain HTTP is for this machine only"};
        }

        HttpHop hop = PlanHop(request, *origin, route);
        if (route.useSafeDNS && !origin->HostIsAddress() && !origin->IsLoopback()) {
            std::string address = co_await PickAddress(origin->host);
            if (!address.empty()) hop.connectTo = std::move(address);
        }
        hop.request.timeout = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now());

        HttpOutcome outcome = co_await _transfers.Run(std::move(hop), stop);
        if (!outcome.IsOk()) co_return outcome;
        if (!FollowRedirect(request, *origin, outcome.Data())) {
            outcome.Data().url = std::move(request.url);
            co_return outcome;
        }
    }
    co_return HttpFailure{Kind::Malformed, "too many redirects"};
}

HttpHop HttpStack::PlanHop(const HttpRequest& request, const WebOrigin& origin, const HttpRoute& route) const {
    HttpHop hop{.request = request,
                .host = origin.host,
                .proxy = route.proxy.empty() ? GlobalProxy : route.proxy,
                .rootsFile = _rootsFile,
                .pins = route.pins.value_or(_pins)};
    if (origin != route.home) return hop;

    hop.request.headers = route.homeHeaders;
    for (const auto& [name, value] : request.headers) hop.request.headers.Remove(name);
    for (const auto& [name, value] : request.headers) hop.request.headers.Add(name, value);
    if (!route.overrideHost.empty()) {
        hop.request.url = WithHost(request.url, route.overrideHost);
        hop.host = WebOrigin::Of(hop.request.url).value_or(origin).host;
        hop.request.headers.Set("Host", route.overrideHost);
        hop.request.headers.Set(ReachedAtHeader, origin.HostAndPort());
        hop.connectTo = origin.host;
    }
    return hop;
}

// Returns "" if HTTP-DNS does not know the host or takes too long.
Task<std::string> HttpStack::PickAddress(std::string host) {
    const Task<std::vector<std::string>> lookup = _resolver.Resolve(std::move(host));
    const Task<> patience = _mainThread.Delay(HttpDnsPatienceSeconds);
    co_await AnyOf(lookup, patience);
    if (!lookup.Done() || lookup.Answer().empty()) co_return "";
    const std::vector<std::string> addresses = lookup.Answer();
    const std::string& address = addresses[_addressPicker() % addresses.size()];
    co_return IsIPv6Address(address) ? "[" + address + "]" : address;
}
