#include "online/platform/http/web_origin.h"

#include <arpa/inet.h>
#include <curl/curl.h>

#include <memory>

#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

class ParsedUrl {
public:
    // Sets a part of the address. A relative address is resolved against the one set before.
    bool Set(CURLUPart part, const std::string& text) {
        return text.find('\0') == std::string::npos && curl_url_set(_url.get(), part, text.c_str(), 0) == CURLUE_OK;
    }

    std::string Get(CURLUPart part, unsigned flags = 0) const {
        char* text = nullptr;
        if (curl_url_get(_url.get(), part, &text, flags) != CURLUE_OK) return "";
        const std::unique_ptr<char, decltype(&curl_free)> held(text, curl_free);
        return text;
    }

    bool IsWeb() const {
        const std::string scheme = Get(CURLUPART_SCHEME);
        return scheme == "http" || scheme == "https";
    }

private:
    std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> _url{curl_url(), curl_url_cleanup};
};

}  // namespace

std::optional<WebOrigin> WebOrigin::Of(const std::string& url) {
    ParsedUrl parsed;
    if (!parsed.Set(CURLUPART_URL, url) || !parsed.IsWeb()) return std::nullopt;
    WebOrigin origin{parsed.Get(CURLUPART_SCHEME) == "https", Miscs::ToLower(parsed.Get(CURLUPART_HOST))};
    if (!TypeParse::TryParse(parsed.Get(CURLUPART_PORT, CURLU_DEFAULT_PORT), origin.port)) return std::nullopt;
    return origin;
}

bool WebOrigin::IsLoopback() const {
    return host == "localhost" || host == "[::1]" || (host.starts_with("127.") && IsIPv4Address(host));
}

bool WebOrigin::IsReachableFrom(const Device& device) const {
    return IsLoopback() || device.Network() != Reachability::None;
}

bool WebOrigin::HostIsAddress() const { return host.starts_with('[') || IsIPv4Address(host); }

std::string WebOrigin::ToString() const { return (secure ? "https://" : "http://") + HostAndPort(); }

std::string WebOrigin::HostAndPort() const {
    return port == (secure ? 443 : 80) ? host : host + ":" + std::to_string(port);
}

std::optional<std::string> ResolveUrl(const std::string& base, const std::string& reference) {
    ParsedUrl parsed;
    parsed.Set(CURLUPART_URL, base);
    if (!reference.empty() && !parsed.Set(CURLUPART_URL, reference)) return std::nullopt;
    return parsed.IsWeb() ? std::optional(parsed.Get(CURLUPART_URL)) : std::nullopt;
}

std::string WithHost(const std::string& url, const std::string& host) {
    ParsedUrl parsed;
    return parsed.Set(CURLUPART_URL, url) && parsed.Set(CURLUPART_HOST, host) ? parsed.Get(CURLUPART_URL) : "";
}

bool IsIPv4Address(const std::string& text) {
    in_addr address;
    return inet_pton(AF_INET, text.c_str(), &address) == 1;
}

bool IsIPv6Address(const std::string& text) {
    in6_addr address;
    return inet_pton(AF_INET6, text.c_str(), &address) == 1;
}
