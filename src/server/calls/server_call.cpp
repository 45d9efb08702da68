#include "server/calls/server_call.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "engine/text/strings.h"
#include "online/platform/http/http_message.h"
#include "server/calls/secrets.h"

namespace {

// The game sends its language, a browser only the languages that it accepts.
bool AsksForChinese(const NamedValues& headers) {
    if (headers.Has("x-game-lang")) return headers["x-game-lang"].starts_with("Chinese");
    return headers["accept-language"].starts_with("zh");
}

bool IsHostAndPort(std::string_view text) {
    return !text.empty() && text.size() <= 260 && std::ranges::all_of(text, [](unsigned char character) {
        return std::isalnum(character) || std::string_view(".-:[]").find(char(character)) != std::string_view::npos;
    });
}

}  // namespace

ServerCall::ServerCall(const ServerSite& site, const IncomingRequest& request)
    : site(site),
      request(request),
      db(site.database, request.callersNetwork),
      now(site.clock.UtcNow().UnixSeconds()),
      speaksChinese(AsksForChinese(request.headers)) {}

const std::string& ServerCall::Translation(std::string_view name, std::string_view extension) const {
    return site.content.File(fmt::format("{}.{}.{}", name, speaksChinese ? "zh" : "en", extension));
}

std::string_view ServerCall::SentToken() const {
    constexpr std::string_view Scheme = "Bearer ";
    const std::string_view header = request.headers["authorization"];
    return Miscs::EqualsIgnoringCase(header.substr(0, Scheme.size()), Scheme) ? header.substr(Scheme.size()) : "";
}

// A digest, because the caller may send an id of any length.
std::string ServerCall::CallersDevice() const { return DigestOfSecret(request.headers["x-unique-id"]); }

std::string ServerCall::CallersGame() const {
    return DigestOfSecret(fmt::format("{} {}", request.headers["x-unique-id"], request.headers["x-run-id"]));
}

std::string ServerCall::Origin() const {
    const std::string_view host = request.headers[request.headers.Has(ReachedAtHeader) ? ReachedAtHeader : "host"];
    return IsHostAndPort(host) ? fmt::format("{}://{}", site.url.substr(0, site.url.find(':')), host) : site.url;
}
