#include "online/platform/http/http_client.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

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
    return _stack.Send(std::move(request), _route, std::move(stop));
}
