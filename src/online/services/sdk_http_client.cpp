#include "online/services/sdk_http_client.h"

#include <stdexcept>

#include "engine/base/log.h"

namespace {

RPCClient::Builder BuilderForEndpoint(const std::string& endpoint) {
    const std::optional<WebOrigin> origin = WebOrigin::Of(endpoint);
    if (!origin) throw std::invalid_argument("not the address of a server: " + endpoint);
    RPCClient::Builder builder;
    builder.WithServerOverride(origin->HostAndPort());
    return origin->secure ? builder.WithHttpsTransport() : builder;
}

}  // namespace

PandrelSdkHttpClient::PandrelSdkHttpClient(Scope& app, const std::string& endpoint, bool enableCustomDNSResolver,
                                           CertificateValidationPolicy policy)
    : Client(BuilderForEndpoint(endpoint)
                 .WithCertificateValidationPolicy(policy)
                 .WithSafeDNSResolver(enableCustomDNSResolver)
                 .Build(app)) {}

std::optional<HttpError<int>> PandrelSdkHttpClient::HandleWebException(const RPCHttpRequestException& refusal) {
    try {
        return ReadMessage<HttpError<int>>(refusal.Data, PlainJson);
    } catch (const JsonError& error) {
        LogError("{}", error.what());
        return HttpError<int>{Unexpected, "unexpected error"};
    }
}

int PandrelSdkHttpClient::CodeOf(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const RPCHttpRequestException& refusal) {
        if (refusal.StatusCode == 503) return ServiceUnavailable;
        return HandleWebException(refusal).value_or(HttpError<int>()).errorCode;
    } catch (const RPCTimeoutException&) {
        return TimedOut;
    } catch (const std::exception& error) {
        LogError("SdkClient.Post(): {}", error.what());
        return Unexpected;
    }
}
