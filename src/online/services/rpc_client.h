#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "online/services/http_rpc_transport.h"
#include "online/services/message_text.h"

// The way to the services: to a server that is named, or to the one that the address service tells.
class RPCClient {
public:
    enum class TransportType { Http, Https };

    struct Builder {
        Builder& WithServerOverride(std::string server);
        Builder& WithHttpsTransport();
        Builder& WithCertificateValidationPolicy(CertificateValidationPolicy policy);
        Builder& WithSafeDNSResolver(bool use);

        // With a server that is named, the client is ready at once.
        RPCClient Build(Scope& app) const;

        std::optional<std::string> resolveURL;  // In place of the one in the ServiceSettings.
        std::string game;
        std::optional<std::string> serverOverride;  // "host" or "host:port"
        TransportType transportType = TransportType::Http;
        HttpHeaders customHeaders;
        std::string proxy;
        CertificateValidationPolicy certificateValidationPolicy = CertificateValidationPolicy::Loose;
        bool useSafeDNS = false;
    };

    // From now on the pins of the ServiceSettings count for all of the app's requests that have no policy of their own.
    static void InstallGlobalStrictPandrelCertificateValidation(Scope& app);

    static bool IsValidIPv4Endpoint(const std::string& server);

    // Done when the server's address has been looked up, with success or without.
    Task<> Ready() const;

    // Always the same one. Throws std::runtime_error while no server is known: no frame waits for the lookup.
    HttpClient& AsHttpClient() const;

    // Posts the request as JSON and reads the reply. Throws what the transport throws, and JsonError.
    template <typename Reply, typename Request>
    Task<Reply> CallRpc(std::string api, Request request, std::chrono::milliseconds timeout) const {
        const std::string body = co_await Post(std::move(api), WriteJson(request, PlainJson), timeout);
        co_return ReadMessage<Reply>(body, PlainJson).value_or(Reply());
    }

private:
    using PendingTransport = Task<std::shared_ptr<HttpRPCTransport>>;  // Gives null when no server is known.

    explicit RPCClient(PendingTransport transport) : _transport(std::move(transport)) {}

    Task<std::string> Post(std::string api, std::string json, std::chrono::milliseconds timeout) const;

    PendingTransport _transport;
};
