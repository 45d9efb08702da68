#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "online/services/http_rpc_transport.h"
#include "online/services/message_text.h"

// A connection to the services, on a given server or on the one that the address service returns.
class RPCClient {
public:
    enum class TransportType { Http, Https };

    struct Builder {
        Builder& WithServerOverride(std::string server);
        Builder& WithHttpsTransport();
        Builder& WithCertificateValidationPolicy(CertificateValidationPolicy policy);
        Builder& WithSafeDNSResolver(bool use);

        // If `serverOverride` is set, the client is ready at once.
        RPCClient Build(Scope& app) const;

        std::optional<std::string> resolveURL;  // Used instead of ServiceSettings::DefaultResolveURL.
        std::string game;
        std::optional<std::string> serverOverride;  // As "host" or "host:port".
        TransportType transportType = TransportType::Http;
        HttpHeaders customHeaders;
        std::string proxy;
        CertificateValidationPolicy certificateValidationPolicy = CertificateValidationPolicy::Loose;
        bool useSafeDNS = false;
    };

    // Checks certificates against the pins in ServiceSettings, unless a request has its own policy.
    static void InstallGlobalStrictPandrelCertificateValidation(Scope& app);

    static bool IsValidIPv4Endpoint(const std::string& server);

    // Ends when the lookup of the server's address has ended, even if it failed.
    Task<> Ready() const;

    // Always the same client. Throws std::runtime_error as long as the server is unknown.
    HttpClient& AsHttpClient() const;

    // Posts the request as JSON and returns the reply. Throws the transport's errors and JsonError.
    template <typename Reply, typename Request>
    Task<Reply> CallRpc(std::string api, Request request, std::chrono::milliseconds timeout) const {
        const std::string body = co_await Post(std::move(api), WriteJson(request, PlainJson), timeout);
        co_return ReadMessage<Reply>(body, PlainJson).value_or(Reply());
    }

private:
    using PendingTransport = Task<std::shared_ptr<HttpRPCTransport>>;  // Returns null if the server is unknown.

    explicit RPCClient(PendingTransport transport) : _transport(std::move(transport)) {}

    Task<std::string> Post(std::string api, std::string json, std::chrono::milliseconds timeout) const;

    PendingTransport _transport;
};
