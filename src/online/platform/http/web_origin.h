#pragma once

#include <cstdint>
#include <optional>
#include <string>

class Device;

// Scheme, host and port of a web address: the server that is spoken to. Addresses are read by the parser that also
// connects, so the two cannot disagree.
struct WebOrigin {
    bool secure = false;  // https, not http.
    std::string host;     // In lower case; an IPv6 address in its brackets.
    uint16_t port = 0;    // That of the scheme, unless the address names one.

    // Nullopt unless it is an absolute http or https address.
    static std::optional<WebOrigin> Of(const std::string& url);

    bool IsLoopback() const;
    bool HostIsAddress() const;  // An IP address, not a name.

    // Loopback needs no network.
    bool IsReachableFrom(const Device& device) const;

    // "https://host:8443", without the port when it is the scheme's.
    std::string ToString() const;
    std::string HostAndPort() const;

    bool operator==(const WebOrigin&) const = default;
};

// Where a link on the page at `base` leads. Nullopt unless that is an http or https address.
std::optional<std::string> ResolveUrl(const std::string& base, const std::string& reference);

// An address with another host in the place of its own.
std::string WithHost(const std::string& url, const std::string& host);

bool IsIPv4Address(const std::string& text);
bool IsIPv6Address(const std::string& text);  // Without brackets.
