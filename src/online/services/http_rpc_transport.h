#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/named_enum.h"
#include "online/platform/http/http_client.h"

// The first two both mean normal validation: nothing switches it off.
ENUM(CertificateValidationPolicy, TrustAll, Loose, ValidatePandrelHosts);

// A response whose status is no success.
struct RPCHttpRequestException : std::runtime_error {
    RPCHttpRequestException(int status, std::string body)
        : std::runtime_error(HttpStatusName(status)), StatusCode(status), Data(std::move(body)) {}

    int StatusCode;
    std::string Data;
};

struct RPCTimeoutException : std::runtime_error {
    RPCTimeoutException() : std::runtime_error("RPC timeout") {}
};

// Sets up the HTTP client that all services share, and posts payloads through it.
class HttpRPCTransport {
public:
    // Where the platform is too old for them, HTTP-DNS and the policy give way to the app's defaults.
    HttpRPCTransport(Scope& app, const std::string& serverURL, std::string proxy, bool useCustomDNS,
                     CertificateValidationPolicy policy);

    // In place of all default headers.
    void SetCustomHeaders(HttpHeaders headers) { InternalClient.DefaultRequestHeaders() = std::move(headers); }

    // The body of a successful response. Throws the two errors above, or std::runtime_error when there was no
    // response. With a time-out below 1 only that of the client counts.
    Task<std::string> Call(std::string path, std::string json, int timeoutMS);
    Task<std::string> Call(std::string path, std::string contentType, std::string payload, int timeoutMS);

    HttpClient InternalClient;
};
