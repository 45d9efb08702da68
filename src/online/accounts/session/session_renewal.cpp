/*
 * Renews the cached session by asking the service for the profile, with up to three tries. Attempt
 * steers the loop: a returned result is final, while a thrown AutoRenewRetryError asks for another
 * try. GiveUp and Refused announce a failure as a renewal event before returning it. The token is
 * compared around each request, so a late reply cannot overwrite a session that has changed
 * meanwhile.
 */
#include "online/accounts/session/session_renewal.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/task/waiting.h"
#include "online/accounts/session/account_cache.h"

namespace {

// True only if the service itself has reported a temporary error.
bool IsWorthAnotherRenewal(const Errors::ApiException& error) {
    // These are compared with the number as the service sent it, before ToLoginErrorCode maps it.
    constexpr int Passing[] = {int(LoginErrorCode::NetworkUnavailable),
                               int(LoginErrorCode::InternalError),
                               int(LoginErrorCode::Timeout),
                               int(LoginErrorCode::ServiceUnavailable),
                               CommonErrorCodes::TEMPORARY_UNAVAILABLE,
                               CommonErrorCodes::NETWORK_TIMEOUT};
    return error.IsRefusal && std::ranges::count(Passing, error.Result.Error) > 0;
}

}  // namespace

SessionRenewal::SessionRenewal(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _texts(app.Get<Accounts::Localization>()),
      _mainThread(app.Need<MainThread>()),
      _log(app.Get<ServicesLog>()) {}

bool SessionRenewal::HasSession() const { return Accounts::Cache::GetSdkStateCache(_state.Core.Cache).has_value(); }

template <typename Exception>
LoginFailure SessionRenewal::GiveUp(const Accounts::Session& session, const Exception& cause) {
    _log.LogError(cause.what());
    // The copy keeps the static type of `cause`, so ServiceErrorOf can still find an ApiException
    // in the result. The event and the result share this one copy.
    const std::exception_ptr kept = std::make_exception_ptr(cause);
    _state.Events.OnRenewResultAction(AccountFailure{.Error = {session.LoginBy, true}, .Exception = kept});
    return UnexpectedLoginFailure(kept, _texts);
}

Task<LoginGenericResult> SessionRenewal::Renew(UniversalSdkType kind) {
    constexpr int Attempts = 3;
    constexpr double PauseSeconds = 1;

    const std::optional<Accounts::Session> session = _state.CachedSessionFor(kind);
    // This failure has no text and raises no event. Its code makes IsRefusal true, unlike the
    // offline failure below.
    if (!session) co_return LoginFailure{LoginErrorCode::Unauthenticated};
    if (!_state.Core.Http().IsNetworkReachable()) co_return OfflineLoginFailure(_texts);

    // Attempt takes the session by value, so each try owns its copy while it is suspended.
    const auto attempt = [this, session, kind] { return Attempt(*session, kind); };
    try {
        co_return co_await Retry(*this, _mainThread, Attempts, PauseSeconds, attempt);
    } catch (const AutoRenewRetryError& error) {
        co_return GiveUp(*session, error);
    }
}

// Asks the service once. Throws only if another try may help.
Task<LoginGenericResult> SessionRenewal::Attempt(Accounts::Session session, UniversalSdkType kind) {
    const LoginFailure overtaken{LoginErrorCode::Cancelled};
    if (!_state.IsCurrentToken(session.Token)) co_return overtaken;
    const ApiResult<UserAuthService::LoginReply> reply = co_await _state.RequestProfile();
    // The player may have signed out or switched accounts during the request. The reply is then
    // dropped without an event, whether it succeeded or not.
    if (!_state.IsCurrentToken(session.Token)) co_return overtaken;

    if (reply.IsOk()) {
        if (!reply.Data().User) co_return GiveUp(session, std::runtime_error("the reply has no user"));
        // Must come before the return, which hands out the state as the renewal has left it.
        _state.TakeRenewal(reply.Data(), session.LoginBy, kind);
        co_return _state.State;
    }
    const Errors::ApiException& error = reply.Error();
    // A timeout ends the renewal at once, and the caller gets UnExpectError with the timeout as
    // its cause.
    if (error.FailedBy(HttpFailure::Kind::Timeout)) co_return GiveUp(session, error);
    if (!IsWorthAnotherRenewal(error)) co_return Refused(session, error);
    _log.LogError(fmt::format("AutoRenewRetryError: {}", error.Result.Error));
    throw AutoRenewRetryError();
}

LoginFailure SessionRenewal::Refused(const Accounts::Session& session, const Errors::ApiException& error) {
    const LoginFailure failure = ToLoginFailure(error, _texts);
    // The ban is recorded before the event is raised, so listeners run after the state has been
    // given the details.
    if (failure.Error == LoginErrorCode::PlayerHasBeenBanned) _state.HandleBanInfo(failure.Details);
    _state.Events.OnRenewResultAction(AccountFailure{
        .Error = {session.LoginBy, true, int(failure.Error), failure.Description}, .Exception = failure.Exception});
    return failure;
}
