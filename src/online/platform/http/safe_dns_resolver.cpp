#include "online/platform/http/safe_dns_resolver.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <unistd.h>

#include <algorithm>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/text/strings.h"
#include "online/platform/http/web_origin.h"

void SafeDNSResolver::SetPort(HttpDnsPort port) {
    constexpr int FirstSupportedLevel = 26;
    _port = std::move(port);
    try {
        _supported = _port.apiLevel() >= FirstSupportedLevel;
    } catch (const std::exception&) {  // The platform has no HTTP-DNS.
        _supported = false;
    }
}

Task<std::vector<std::string>> SafeDNSResolver::Resolve(std::string host) {
    _runner.Init();
    LogInfo("getIPsV4ByHost 线程ID{}", gettid());
    const auto query = [host, getIPsV4ByHost = _port.getIPsV4ByHost] {
        LogInfo("线程ID{}", gettid());
        std::string answer;
        if (getIPsV4ByHost) Guarded("HTTP-DNS failed", [&] { answer = getIPsV4ByHost(host); });
        return answer;
    };
    const std::string answer = co_await _runner.RunAsync(query);

    std::vector<std::string> addresses;
    for (std::string_view address : Miscs::Split(answer, ';')) {
        if (!address.empty()) addresses.emplace_back(address);
    }
    if (!addresses.empty()) LogInfo("Get ips:\n{}", fmt::join(addresses, ","));
    const auto isAddress = [](const std::string& text) { return IsIPv4Address(text) || IsIPv6Address(text); };
    if (!std::ranges::all_of(addresses, isAddress)) addresses.clear();
    co_return addresses;
}
