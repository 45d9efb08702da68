/*
 * Splits "host:port" text into its parts, joins them again, and reduces the DNS answer for a host
 * name to one IPv4 address.
 */
#include "online/realname/net/server_address.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "engine/text/numbers.h"
#include "online/platform/http/safe_dns_resolver.h"
#include "online/platform/http/web_origin.h"

std::string ServerAddress::ToString() const { return fmt::format("{}:{}", ip, port); }

std::optional<ServerAddress> IPUtil::ParseToIP_Port(std::string_view data) {
    // The port follows the last colon, so "[::1]:8362" gives the host "[::1]" and the port 8362.
    const size_t colon = data.rfind(':');
    if (colon == data.npos) return std::nullopt;
    const std::string_view host = data.substr(0, colon);
    const bool isIPv6 = host.starts_with('[') && host.ends_with(']');
    // Without brackets, the last group of an IPv6 address such as "fe80::1" would be taken for a
    // port.
    if (host.find(':') != host.npos && !isIPv6) return std::nullopt;

    ServerAddress address{std::string(host)};
    if (!TypeParse::TryParse(data.substr(colon + 1), address.port)) return std::nullopt;
    return address;
}

Task<std::string> IPUtil::GetHostAddresses(SafeDNSResolver& resolver, std::string hostNameOrAddress) {
    const std::vector<std::string> addresses = co_await resolver.Resolve(std::move(hostNameOrAddress));
    const auto first = std::ranges::find_if(addresses, IsIPv4Address);
    co_return first == addresses.end() ? "" : *first;
}
