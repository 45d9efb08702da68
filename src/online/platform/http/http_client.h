#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/device/device.h"
#include "online/platform/http/http_stack.h"

// Sends requests. Those to the server at `baseAddress` get default headers.
class HttpClient {
public:
    // Throws std::invalid_argument if `baseAddress` is not an http or https address.
    HttpClient(HttpStack& stack, const Device& device, const std::string& baseAddress, HttpRoute route = {});

    // For example "https://host:8443/".
    std::string BaseAddress() const { return Origin().ToString() + "/"; }
    const WebOrigin& Origin() const { return _route.home; }

    // Sent with each request to this server. If the request has a header of the same name, that one is sent instead.
    HttpHeaders& DefaultRequestHeaders() { return _route.homeHeaders; }

    void SetOverrideHost(std::string host) { _route.overrideHost = std::move(host); }
    const std::string& OverrideHost() const { return _route.overrideHost; }

    // Called after a refusal (400 or 401), to renew the "Authorization" header. Must not throw.
    // If it returns true, the request is sent again.
    using Renewal = std::function<Task<bool>(std::string authorization, HttpResponse refusal)>;
    void RenewBy(Renewal renewal) { _renewal = std::move(renewal); }

    // The longest time for a request. Includes the second attempt if the first one is refused.
    std::chrono::milliseconds Timeout = std::chrono::seconds(100);

    // Always true for a server on this machine.
    bool IsNetworkReachable() const;

    // The request's address may be relative to BaseAddress().
    Task<HttpOutcome> Send(HttpRequest request, std::stop_token stop = {}) const;

private:
    Task<HttpOutcome> SendSignedIn(HttpRequest request, std::string authorization, std::stop_token stop) const;

    HttpStack& _stack;
    const Device& _device;
    HttpRoute _route;
    Renewal _renewal;
};
