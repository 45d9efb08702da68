#pragma once

#include <functional>
#include <string>
#include <vector>

#include "online/platform/http/no_main_thread_runner.h"

// What HTTP-DNS needs of the platform's side.
struct HttpDnsPort {
    // The level of the platform's interface, "SDK_INT". Asked once, on the main thread. May throw.
    std::function<int()> apiLevel;

    // The host's IPv4 addresses, joined with ";". May block and may throw. It runs on a thread of its own, which the
    // app does not wait for at its end: it must own all that it touches.
    std::function<std::string(const std::string& host)> getIPsV4ByHost;
};

// Looks up hosts by the platform's HTTP-DNS service, for networks whose own name servers lie.
class SafeDNSResolver {
public:
    explicit SafeDNSResolver(MainThread& mainThread) : _runner(mainThread) {}

    // Before the first client is made. Until then the platform counts as not supported.
    void SetPort(HttpDnsPort port);

    bool IsOSSupported() const { return _supported; }

    // The host's addresses. Never fails: without any, the ordinary way is left.
    Task<std::vector<std::string>> Resolve(std::string host);

private:
    HttpDnsPort _port;
    bool _supported = false;
    NoMainThreadRunner _runner;
};
