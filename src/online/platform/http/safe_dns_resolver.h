#pragma once

#include <functional>
#include <string>
#include <vector>

#include "online/platform/http/no_main_thread_runner.h"

// The platform's functions that HTTP-DNS needs.
struct HttpDnsPort {
    // The version of the platform's interface, "SDK_INT". Called once, on the main thread. May throw.
    std::function<int()> apiLevel;

    // Returns the host's IPv4 addresses, joined with ";". Runs on its own thread.
    // It must own everything that it uses, because the app may end first.
    std::function<std::string(const std::string& host)> getIPsV4ByHost;
};

// Looks up hosts with the platform's HTTP-DNS service instead of the usual DNS.
class SafeDNSResolver {
public:
    explicit SafeDNSResolver(MainThread& mainThread) : _runner(mainThread) {}

    // Call it before creating the first client. Until then, HTTP-DNS counts as not supported.
    void SetPort(HttpDnsPort port);

    bool IsOSSupported() const { return _supported; }

    // Returns the host's addresses and never throws. If there are none, use the usual lookup.
    Task<std::vector<std::string>> Resolve(std::string host);

private:
    HttpDnsPort _port;
    bool _supported = false;
    NoMainThreadRunner _runner;
};
