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

// What a client of one server adds to its requests.
struct HttpRoute {
    // The two below count for requests to `home` alone, wherever a link or a redirect leads.
    WebOrigin home;
    HttpHeaders homeHeaders;
    std::string overrideHost;  // The name by which `home` is addressed and its certificate is judged.

    std::optional<std::shared_ptr<const CertificatePins>> pins;  // In place of the stack's; null for no pins.
    std::string proxy;                                           // In place of the stack's.
    bool useSafeDNS = false;
};

// All of the app's HTTP. It speaks HTTPS, and plain HTTP only with this machine. No frame waits for it, and neither
// does the app's end. Lives in the app's scope and is used on the main thread:
//
//     const HttpRequest request{.url = "https://example.org/manifest.json"};
//     const HttpOutcome outcome = co_await app.Get<HttpStack>().Send(request);
class HttpStack {
public:
    explicit HttpStack(Scope& app) : HttpStack(app.Need<MainThread>()) {}

    // `rootsFile` has the trusted roots as PEM, where the system's are not to be used.
    explicit HttpStack(MainThread& mainThread, std::filesystem::path rootsFile = {});

    // Follows redirects, but never from HTTPS to HTTP, and never with a body to another origin.
    Task<HttpOutcome> Send(HttpRequest request, std::stop_token stop = {});
    Task<HttpOutcome> Send(HttpRequest request, HttpRoute route, std::stop_token stop = {});

    // For all requests whose route says nothing else.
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
