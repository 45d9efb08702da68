/*
 * Sends arena requests and reports failures with an error type of their own. The public methods
 * pair a request struct with its operation and go through CallArena, which makes the call and lets
 * WithOwnError translate the result. ServiceClient is a private base, so outside code cannot use
 * Call directly and receive an untranslated error.
 */
#pragma once

#include <string>
#include <utility>

#include "online/backend/arena_messages.h"
#include "online/services/service_client.h"

namespace ArdentideMatch {

// An error of the arena service, whose error codes differ from the backend's.
class ApiException : private Errors::ApiException {
public:
    // Explicit, and the base is private, so neither error type turns silently into the other
    // outside this class and their codes cannot be compared by mistake.
    explicit ApiException(Errors::ApiException error) : Errors::ApiException(std::move(error)) {}

    using Errors::ApiException::Headers;
    using Errors::ApiException::IsRefusal;
    using Errors::ApiException::Response;
    using Errors::ApiException::Result;  // Compare `Result.Error` with ArenaErrorCode.
    using Errors::ApiException::StatusCode;
    using Errors::ApiException::ToString;
    using Errors::ApiException::what;
};

template <typename Reply>
using ArenaResult = ::Result<Reply, ApiException>;

class ArenaClient : private ServiceClient {
public:
    explicit ArenaClient(HttpClient& http, std::string baseUrl = "")
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Services.ArdentideMatch", BackendJson}) {}

    auto CreateAsync(const ArenaCreateArgs& body) const { return CallArena(ArenaApi::Create, body); }
    auto UpdateAsync(const ArenaUpdateArgs& body) const { return CallArena(ArenaApi::Update, body); }
    auto MatchAsync(const MatchArenaArgs& body) const { return CallArena(ArenaApi::Match, body); }
    auto FindAsync(const ArenaUniqueWhereInput& body) const { return CallArena(ArenaApi::Find, body); }
    auto ReportAsync(const ConfirmReportArgs& body) const { return CallArena(ArenaApi::Report, body); }
    auto SubmitAsync(const SubmitArgs& body) const { return CallArena(ArenaApi::Submit, body); }

    using ServiceClient::BaseUrl;
    using ServiceClient::EnableRequestCompression;

private:
    template <typename Request, typename Reply>
    Task<ArenaResult<Reply>> CallArena(const Operation<Request, Reply>& operation, const Request& body) const {
        return WithOwnError(Call(operation, body));
    }

    // Takes the task by value, so the coroutine owns it while it waits. Being static, it does not
    // depend on the client's address.
    template <typename Reply>
    static Task<ArenaResult<Reply>> WithOwnError(Task<ApiResult<Reply>> call) {
        ApiResult<Reply> result = co_await std::move(call);
        if (!result.IsOk()) co_return ApiException(std::move(result.Error()));
        co_return std::move(result.Data());
    }
};

}  // namespace ArdentideMatch
