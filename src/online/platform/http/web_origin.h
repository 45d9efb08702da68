#pragma once

#include <cstdint>
#include <optional>
#include <string>

class Device;

// The scheme, host and port of a web address, as libcurl parses it.
struct WebOrigin {
    bool secure = false;  // True for https, false for http.
    std::string host;     // In lower case. An IPv6 address has brackets.
    uint16_t port = 0;    // The scheme's default port if the address has none.

    // Nullopt if it is not an absolute http or https address.
    static std::optional<WebOrigin> Of(const std::string& url);

    bool IsLoopback() const;
    bool HostIsAddress() const;  // Whether the host is an IP address.

    // Always true for loopback.
    bool IsReachableFrom(const Device& device) const;

    // For example "https://host:8443". Leaves out the scheme's default port.
    std::string ToString() const;
    std::string HostAndPort() const;

    bool operator==(const WebOrigin&) const = default;
};

// Resolves a link on the page at `base`. Nullopt if the result is not an http or https address.
std::optional<std::string> ResolveUrl(const std::string& base, const std::string& reference);

std::string WithHost(const std::string& url, const std::string& host);

bool IsIPv4Address(const std::string& text);
bool IsIPv6Address(const std::string& text);  // Without brackets.
