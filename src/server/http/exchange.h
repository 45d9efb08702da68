#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class NamedValues {
public:
    // Parses an encoded form, such as "a=1&b=two+words".
    static NamedValues OfForm(std::string_view form);

    // Only the first value of a name counts.
    void Add(std::string name, std::string value) { _values.emplace(std::move(name), std::move(value)); }

    bool Has(std::string_view name) const { return _values.contains(name); }
    std::string_view operator[](std::string_view name) const;  // Empty if it is missing.

private:
    std::map<std::string, std::string, std::less<>> _values;
};

// A complete request, no larger than HttpListener allows.
struct IncomingRequest {
    std::string method, path;
    NamedValues query, cookies;
    NamedValues headers;  // Their names in lower case.
    std::string body;

    // The IPv4 addresses of both ends, as numbers (engine/net/udp_socket.h); 0 for an end without one.
    uint32_t callersHost = 0, reachedHost = 0;

    // The key of the caller's quotas: his address, or the first half of an IPv6 address.
    std::string callersNetwork;
};

struct HttpAnswer {
    int status = 200;
    std::string contentType, body;
    std::vector<std::pair<std::string, std::string>> headers;

    static HttpAnswer Json(std::string json, int status = 200) {
        return {status, "application/json; charset=utf-8", std::move(json)};
    }
    static HttpAnswer Text(std::string text, int status = 200) {
        return {status, "text/plain; charset=utf-8", std::move(text)};
    }
    static HttpAnswer Html(std::string html) { return {200, "text/html; charset=utf-8", std::move(html)}; }
    static HttpAnswer Redirect(std::string location) { return {303, "", "", {{"Location", std::move(location)}}}; }
};
