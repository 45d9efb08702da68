#include "online/services/rpc_client.h"

#include <fmt/format.h>

#include <algorithm>
#include <climits>
#include <cstdint>
#include <stdexcept>
#include <vector>

#include "engine/task/waiting.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/text/uri.h"
#include "online/services/service_settings.h"

namespace {

// Replaces the port for HTTP by the port for HTTPS. Returns "" if `answer` contains no port.
std::string HttpsServerOf(const std::string& answer) {
    constexpr int HttpsPortOffset = 10000;
    const std::vector<std::string_view> parts = Miscs::Split(answer, ':');
    uint16_t port = 0;
    if (parts.size() < 2 || !TypeParse::TryParse(Miscs::Trim(parts[1]), port)) return "";
    return fmt::format("{}:{}", parts[0], uint16_t(port + HttpsPortOffset));
}

// Returns "" after any failure.
Task<std::string> ResolveServerAddress(HttpStack& stack, std::string lookupBase, std::string game, bool https) {
    const HttpRequest request{.url = lookupBase + "/addr?game=" + EscapeUriData(game)};
    const HttpOutcome outcome = co_await stack.Send(request);
    if (!outcome.IsOk() || !outcome.Data().IsSuccess()) co_return "";
    co_return https ? HttpsServerOf(outcome.Data().body) : outcome.Data().body;
}

// `app` is a pointer, because a `Scope&` parameter would become the task's owner.
Task<std::shared_ptr<HttpRPCTransport>> MakeTransport(Scope* app, RPCClient::Builder builder) {
    const bool https = builder.transportType == RPCClient::TransportType::Https;
    const std::string lookupBase = builder.resolveURL.value_or(app->Get<ServiceSettings>().DefaultResolveURL);
    if (!builder.serverOverride) {
        builder.serverOverride = co_await ResolveServerAddress(app->Get<HttpStack>(), lookupBase, builder.game, https);
    }
    const std::string server(Miscs::Trim(*builder.serverOverride));
    if (server.empty()) co_return nullptr;

    auto transport =
        std::make_shared<HttpRPCTransport>(*app, (https ? "https://" : "http://") + server + "/", builder.proxy,
                                           builder.useSafeDNS, builder.certificateValidationPolicy);
    transport->SetCustomHeaders(builder.customHeaders);
    if (https && RPCClient::IsValidIPv4Endpoint(server)) {
        transport->InternalClient.SetOverrideHost(WebOrigin::Of(lookupBase).value_or(WebOrigin()).host);
    }
    co_return transport;
}

HttpRPCTransport& AvailableTransport(const std::shared_ptr<HttpRPCTransport>& transport) {
    if (!transport) throw std::runtime_error("no transport is available");
    return *transport;
}

}  // namespace

RPCClient::Builder& RPCClient::Builder::WithServerOverride(std::string server) {
    serverOverride = std::move(server);
    return *this;
}

RPCClient::Builder& RPCClient::Builder::WithHttpsTransport() {
    transportType = TransportType::Https;
    return *this;
}

RPCClient::Builder& RPCClient::Builder::WithCertificateValidationPolicy(CertificateValidationPolicy policy) {
    certificateValidationPolicy = policy;
    return *this;
}

RPCClient::Builder& RPCClient::Builder::WithSafeDNSResolver(bool use) {
    useSafeDNS = use;
    return *this;
}

RPCClient RPCClient::Builder::Build(Scope& app) const { return RPCClient(MakeTransport(&app, *this)); }

void RPCClient::InstallGlobalStrictPandrelCertificateValidation(Scope& app) {
    app.Get<HttpStack>().SetPins(app.Get<ServiceSettings>().pins);
}

bool RPCClient::IsValidIPv4Endpoint(const std::string& server) {
    const size_t colon = server.find(':');
    uint16_t port = 0;
    return IsIPv4Address(server.substr(0, colon)) &&
           (colon == std::string::npos || TypeParse::TryParse(std::string_view(server).substr(colon + 1), port));
}

Task<> RPCClient::Ready() const { co_await AnyOf(_transport); }

HttpClient& RPCClient::AsHttpClient() const {
    return AvailableTransport(_transport.Done() ? _transport.Answer() : nullptr).InternalClient;
}

Task<std::string> RPCClient::Post(std::string api, std::string json, std::chrono::milliseconds timeout) const {
    const int timeoutMS = int(std::clamp<int64_t>(timeout.count(), 0, INT_MAX)) - 1;
    const std::shared_ptr<HttpRPCTransport> transport = co_await _transport;
    co_return co_await AvailableTransport(transport).Call(std::move(api), std::move(json), timeoutMS);
}
