#include "online/platform/http/http_client.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/task/waiting.h"

HttpClient::HttpClient(HttpStack& stack, const Device& device, const std::string& baseAddress, HttpRoute route)
    : _stack(stack), _device(device), _route(std::move(route)) {
    const std::optional<WebOrigin> origin = WebOrigin::Of(baseAddress);
    if (!origin) throw std::invalid_argument("not the address of a server: " + baseAddress);
    _route.home = *origin;
}

bool HttpClient::IsNetworkReachable() const { return Origin().IsReachableFrom(_device); }

Task<HttpOutcome> HttpClient::Send(HttpRequest request, std::stop_token stop) const {
    request.url = ResolveUrl(BaseAddress(), request.url).value_or("");
    request.timeout = std::min(request.timeout, Timeout);
    const std::string authorization = _route.homeHeaders.First("Authorization").value_or("");
    if (!_renewal || authorization.empty() || request.concernsSession)
        return _stack.Send(std::move(request), _route, std::move(stop));
    return SendSignedIn(std::move(request), authorization, std::move(stop));
}

// If the request is refused and the renewal succeeds, sends it a second time. The client must still exist at that
// moment.
Task<HttpOutcome> HttpClient::SendSignedIn(HttpRequest request, std::string authorization, std::stop_token stop) const {
    using Clock = std::chrono::steady_clock;
    const Clock::time_point deadline = Clock::now() + request.timeout;
    const Renewal renewal = _renewal;
    const WebOrigin home = Origin();
    MainThread& mainThread = _stack.GetMainThread();
    HttpOutcome outcome = co_await _stack.Send(request, _route, stop);
    const bool isRefused = outcome.IsOk() && (outcome.Data().status == 400 || outcome.Data().status == 401) &&
                           WebOrigin::Of(outcome.Data().url) == home;
    if (!isRefused) co_return std::move(outcome);

    const Task<bool> renewed = renewal(std::move(authorization), outcome.Data());
    co_await AnyOf(renewed, mainThread.Delay(std::chrono::duration<double>(deadline - Clock::now()).count()));
    if (!renewed.Done()) co_return HttpFailure{HttpFailure::Kind::Timeout, "the session is not renewed in time"};
    if (!renewed.Answer()) co_return std::move(outcome);
    request.timeout = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now());
    co_return co_await _stack.Send(std::move(request), _route, std::move(stop));
}
