#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/device/device.h"
#include "online/platform/http/http_stack.h"

// Sends requests to one server, with default headers that identify the player. Requests to other addresses get no such
// headers.
class HttpClient {
public:
    // Throws std::invalid_argument if `baseAddress` is not an http or https address.
    HttpClient(HttpStack& stack, const Device& device, const std::string& baseAddress, HttpRoute route = {});

    // For example "https://host:port/".
    std::string BaseAddress() const { return Origin().ToString() + "/"; }
    const WebOrigin& Origin() const { return _route.home; }

    // A request uses the headers as they are when Send is called.
    HttpHeaders& DefaultRequestHeaders() { return _route.homeHeaders; }

    void SetOverrideHost(std::string host) { _route.overrideHost = std::move(host); }
    const std::string& OverrideHost() const { return _route.overrideHost; }

    // Called when a request is refused (400 or 401), with the request's "Authorization" header. Returns whether it has
    // renewed the header; the request is then sent once more. The task must not throw.
    using Renewal = std::function<Task<bool>(std::string authorization, HttpResponse refusal)>;
    void RenewBy(Renewal renewal) { _renewal = std::move(renewal); }

    // The longest time for any request, including a renewal and the second attempt.
    std::chrono::milliseconds Timeout = std::chrono::seconds(100);

    // Always true for a server on this machine.
    bool IsNetworkReachable() const;

    // The request's address may be relative to the base address.
    Task<HttpOutcome> Send(HttpRequest request, std::stop_token stop = {}) const;

private:
    Task<HttpOutcome> SendSignedIn(HttpRequest request, std::string authorization, std::stop_token stop) const;

    HttpStack& _stack;
    const Device& _device;
    HttpRoute _route;
    Renewal _renewal;
};
