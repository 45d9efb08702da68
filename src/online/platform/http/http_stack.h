#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <random>
#include <stop_token>
#include <string>

#include "engine/base/scope.h"
#include "online/platform/http/certificate_pins.h"
#include "online/platform/http/http_message.h"
#include "online/platform/http/safe_dns_resolver.h"
#include "online/platform/http/transfer_thread.h"
#include "online/platform/http/web_origin.h"

// What an HttpClient adds to its requests.
struct HttpRoute {
    // Only requests to this server use `homeHeaders` and `overrideHost`.
    WebOrigin home;
    HttpHeaders homeHeaders;
    // If set, requests still go to `home`, but with this host name. The certificate must be for this name.
    std::string overrideHost;

    std::optional<std::shared_ptr<const CertificatePins>> pins;  // Nullopt to use the stack's pins. Null to use none.
    std::string proxy;                                           // If not empty, replaces the stack's proxy.
    bool useSafeDNS = false;
};

// Sends the app's HTTP requests. Outside this machine, it uses only HTTPS. Use it on the main thread:
//
//     const HttpRequest request{.url = "https://example.org/manifest.json"};
//     const HttpOutcome outcome = co_await app.Get<HttpStack>().Send(request);
class HttpStack {
public:
    explicit HttpStack(Scope& app) : HttpStack(app.Need<MainThread>()) {}

    // `rootsFile` contains trusted roots as PEM, to use instead of the system's.
    explicit HttpStack(MainThread& mainThread, std::filesystem::path rootsFile = {});

    // Follows redirects, but not from HTTPS to HTTP. Never sends a redirected request's body to another origin.
    Task<HttpOutcome> Send(HttpRequest request, std::stop_token stop = {});
    Task<HttpOutcome> Send(HttpRequest request, HttpRoute route, std::stop_token stop = {});

    // Sets the pins for all requests whose route does not replace them.
    void SetPins(std::shared_ptr<const CertificatePins> pins) { _pins = std::move(pins); }
    std::string GlobalProxy;

    SafeDNSResolver& Resolver() { return _resolver; }
    MainThread& GetMainThread() const { return _mainThread; }

private:
    HttpHop PlanHop(const HttpRequest& request, const WebOrigin& origin, const HttpRoute& route) const;
    Task<std::string> PickAddress(std::string host);

    MainThread& _mainThread;
    std::filesystem::path _rootsFile;
    std::shared_ptr<const CertificatePins> _pins;
    std::minstd_rand _addressPicker{std::random_device()()};
    SafeDNSResolver _resolver;
    TransferThread _transfers;
};
