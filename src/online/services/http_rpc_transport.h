#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/named_enum.h"
#include "online/platform/http/http_client.h"

// TrustAll and Loose both mean the usual validation, in spite of their names.
ENUM(CertificateValidationPolicy, TrustAll, Loose, ValidatePandrelHosts);

// A response with a status other than success.
struct RPCHttpRequestException : std::runtime_error {
    RPCHttpRequestException(int status, std::string body)
        : std::runtime_error(HttpStatusName(status)), StatusCode(status), Data(std::move(body)) {}

    int StatusCode;
    std::string Data;
};

struct RPCTimeoutException : std::runtime_error {
    RPCTimeoutException() : std::runtime_error("RPC timeout") {}
};

// Posts data to one server of the services, with an HTTP client of its own.
class HttpRPCTransport {
public:
    // Without HTTP-DNS on the platform, `useCustomDNS` and `policy` are ignored.
    HttpRPCTransport(Scope& app, const std::string& serverURL, std::string proxy, bool useCustomDNS,
                     CertificateValidationPolicy policy);

    // Replaces all default headers.
    void SetCustomHeaders(HttpHeaders headers) { InternalClient.DefaultRequestHeaders() = std::move(headers); }

    // Returns the response's body, or throws. A `timeoutMS` below 1 means the client's time-out.
    Task<std::string> Call(std::string path, std::string json, int timeoutMS);
    Task<std::string> Call(std::string path, std::string contentType, std::string payload, int timeoutMS);

    HttpClient InternalClient;
};
