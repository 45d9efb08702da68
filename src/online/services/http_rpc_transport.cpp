#include "online/services/http_rpc_transport.h"

#include "engine/base/log.h"
#include "online/services/service_settings.h"

namespace {

HttpRoute ChooseRoute(Scope& app, std::string proxy, bool useCustomDNS, CertificateValidationPolicy policy) {
    HttpRoute route{.proxy = std::move(proxy)};
    if (app.Get<HttpStack>().Resolver().IsOSSupported()) {
        const bool strict = policy == CertificateValidationPolicy::ValidatePandrelHosts;
        route.pins = strict ? app.Get<ServiceSettings>().pins : nullptr;
        route.useSafeDNS = useCustomDNS;
    } else {
        LogInfo("Turning off custom resolver due to compatibility issues");
    }
    return route;
}

}  // namespace

HttpRPCTransport::HttpRPCTransport(Scope& app, const std::string& serverURL, std::string proxy, bool useCustomDNS,
                                   CertificateValidationPolicy policy)
    : InternalClient(app.Get<HttpStack>(), app.Get<Device>(), serverURL,
                     ChooseRoute(app, std::move(proxy), useCustomDNS, policy)) {}

Task<std::string> HttpRPCTransport::Call(std::string path, std::string json, int timeoutMS) {
    return Call(std::move(path), "application/json", std::move(json), timeoutMS);
}

Task<std::string> HttpRPCTransport::Call(std::string path, std::string contentType, std::string payload,
                                         int timeoutMS) {
    HttpRequest request{.method = HttpMethod::Post, .url = std::move(path), .body = std::move(payload)};
    request.headers.Add("Content-Type", contentType);
    request.timeout = timeoutMS >= 1 ? std::chrono::milliseconds(timeoutMS) : InternalClient.Timeout;

    HttpOutcome outcome = co_await InternalClient.Send(std::move(request));
    if (!outcome.IsOk()) {
        if (outcome.Error().kind == HttpFailure::Kind::Timeout) throw RPCTimeoutException();
        throw std::runtime_error(outcome.Error().message);
    }
    HttpResponse& response = outcome.Data();
    if (!response.IsSuccess()) throw RPCHttpRequestException(response.status, std::move(response.body));
    co_return std::move(response.body);
}
