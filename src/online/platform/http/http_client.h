#pragma once

#include <chrono>
#include <functional>
#include <stop_token>
#include <string>

#include "engine/device/device.h"
#include "online/platform/http/http_stack.h"

// The way to one server, shared by all of its clients. Other addresses can be fetched through it too, but without its
// default headers, which say who the player is.
class HttpClient {
public:
    // Throws std::invalid_argument when `baseAddress` is no http or https address.
    HttpClient(HttpStack& stack, const Device& device, const std::string& baseAddress, HttpRoute route = {});

    // "https://host:port/"
    std::string BaseAddress() const { return Origin().ToString() + "/"; }
    const WebOrigin& Origin() const { return _route.home; }

    // A request takes them as they are when Send is called.
    HttpHeaders& DefaultRequestHeaders() { return _route.homeHeaders; }

    void SetOverrideHost(std::string host) { _route.overrideHost = std::move(host); }
    const std::string& OverrideHost() const { return _route.overrideHost; }

    // Asked after each refusal (400, 401) of a request that went with this "Authorization". When it answers true, there
    // is another one by now, and the request goes once more. It must not fail.
    using Renewal = std::function<Task<bool>(std::string authorization, HttpResponse refusal)>;
    void RenewBy(Renewal renewal) { _renewal = std::move(renewal); }

    // No request takes longer, whatever it asks for. That includes a renewal and the second sending.
    std::chrono::milliseconds Timeout = std::chrono::seconds(100);

    // A server on this machine needs no network.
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
