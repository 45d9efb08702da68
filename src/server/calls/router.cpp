#include "server/calls/router.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/text/bytes.h"
#include "engine/text/strings.h"
#include "online/services/error_messages.h"
#include "server/calls/refusal.h"
#include "server/calls/secrets.h"
#include "server/http/http_listener.h"

namespace {

HttpAnswer ErrorAnswer(int status, int error, std::string message, const Refusal::Details& details = {}) {
    Errors::ErrorResponse body{.Error = error, .Msg = std::move(message)};
    for (const auto& [name, value] : details) body.Errordetails[name] = value;
    return HttpAnswer::Json(WriteJson(body, WireJson), status);
}

void UnpackBody(IncomingRequest& request) {
    if (request.body.empty() || !Miscs::EqualsIgnoringCase(request.headers["content-encoding"], "gzip")) return;
    try {
        request.body = Miscs::Gunzip(request.body, HttpListener::LargestBody);
    } catch (const std::invalid_argument&) {
        throw Refusal::Invalid("the body is no gzip, or too large");
    }
}

}  // namespace

void Router::Add(HttpMethod method, std::string_view path, Handler handler) {
    const std::string name = fmt::format("{} {}", HttpMethodName(method), path);
    if (!_routes.emplace(name, std::move(handler)).second) throw std::logic_error(name + " has two handlers");
}

// The log names only the route, because the rest of the request could contain a secret or a forged log line.
HttpAnswer Router::Answer(IncomingRequest& request) const {
    const std::string trace = NewSecret(9);
    const auto route = Find(request);
    HttpAnswer answer;
    if (route == _routes.end()) {
        answer = ErrorAnswer(404, CommonErrorCodes::NOT_FOUND, "no such operation");
    } else if (!Guarded([&] { return fmt::format("{} failed [{}]", route->first, trace); },
                        [&] { answer = Run(route->second, request); })) {
        answer = ErrorAnswer(500, CommonErrorCodes::INTERNAL_ERROR, "the server is in trouble");
    }
    LogTrace("{} {} [{}]", route == _routes.end() ? "An unknown path" : route->first, answer.status, trace);
    answer.headers.emplace_back("x-trace-id", trace);
    return answer;
}

Router::RouteTable::const_iterator Router::Find(const IncomingRequest& request) const {
    const auto exact = _routes.find(request.method + ' ' + request.path);
    if (exact != _routes.end()) return exact;
    return _routes.find(request.method + ' ' + request.path.substr(0, request.path.find('/', 1) + 1));
}

void Router::Authenticate(PlayerCall& call) const { _authenticate(call, call.SentToken()); }

HttpAnswer Router::Run(const Handler& handler, IncomingRequest& request) const {
    try {
        UnpackBody(request);
        PlayerCall call(_site, request);
        HttpAnswer answer = handler(call);
        call.db.Commit();
        return answer;
    } catch (const Refusal& refusal) {
        return ErrorAnswer(refusal.status, refusal.error, refusal.message, refusal.details);
    }
}
