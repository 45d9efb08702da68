#include "online/accounts/sign_in/session_watch.h"

#include <utility>

#include "engine/base/guarded.h"

namespace {

bool EndsSession(int status, int error) {
    return status == 401 || error == int(LoginErrorCode::Unauthenticated) ||
           error == int(LoginErrorCode::PlayerHasBeenBanned);
}

bool EndsSession(const Errors::ApiException& error) {
    return error.IsRefusal && EndsSession(error.StatusCode, error.Result.Error);
}

bool EndsSession(const HttpResponse& refusal) {
    try {
        const auto body = ReadMessage<Errors::ErrorResponse>(refusal.body, WireJson);
        return EndsSession(refusal.status, body ? body->Error : 0);
    } catch (const JsonError&) {
        return EndsSession(refusal.status, 0);
    }
}

// True for errors that may be temporary. They do not sign the guest out.
bool MayPass(const LoginFailure& failure) {
    using enum LoginErrorCode;
    switch (failure.Error) {
        case NetworkUnavailable:
        case Timeout:
        case ServiceUnavailable:
        case InternalError:
        case UnExpectError:
            return true;
        default:
            return false;
    }
}

}  // namespace

SessionWatch::SessionWatch(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _auth(app.Get<UserAuthExtensions>()),
      _texts(app.Get<Accounts::Localization>()) {
    _state.Core.Http().RenewBy([this](std::string authorization, HttpResponse refusal) {
        return HasNewSession(std::move(authorization), std::move(refusal));
    });
}

// True if the refused call can be repeated with a new session.
Task<bool> SessionWatch::HasNewSession(std::string authorization, HttpResponse refusal) {
    if (!_state.HasLoggedIn() || !EndsSession(refusal)) co_return false;
    const std::string token = authorization.substr(authorization.find(' ') + 1);
    if (!_state.IsCurrentToken(token)) co_return _replaced == std::pair(token, _state.State.User.Id);
    if (!_check || _check->Done()) _check = Check();
    const Task<bool> check = *_check;
    co_return co_await check;
}

// If the server has ended the session, signs the player out, or tries to sign a guest in again. True if a guest was
// signed in again.
Task<bool> SessionWatch::Check() {
    const std::string token = _state.State.Session.Token;
    const ApiResult<UserAuthService::LoginReply> renewed = co_await _state.RequestProfile();
    if (!_state.IsCurrentToken(token) || renewed.IsOk() || !EndsSession(renewed.Error())) co_return false;
    const LoginFailure reason = ToLoginFailure(renewed.Error(), _texts);
    const bool isLost = reason.Error == LoginErrorCode::Unauthenticated;
    if (isLost && _state.State.Session.LoginBy == UniversalSdkType::Guest) co_return co_await LogInAgain(token);
    SignOut(reason);
    co_return false;
}

// Signs a guest in again by his stored id.
Task<bool> SessionWatch::LogInAgain(std::string token) {
    const int64_t user = _state.State.User.Id;
    const UserAuthService::LoginArgs guest{.LoginType = UniversalSdkType::Guest, .Credential = _auth.GuestCredential()};
    const ApiResult<UserAuthService::LoginReply> reply = co_await _state.Client.UserAuth.LoginAsync(guest);
    if (!_state.IsCurrentToken(token)) co_return false;
    if (!reply.IsOk()) {
        const LoginFailure refusal = ToLoginFailure(reply.Error(), _texts);
        if (!MayPass(refusal)) SignOut(refusal);
        co_return false;
    }
    _auth.KeepGuestId(reply.Data().NativeUser);
    const bool isSame = reply.Data().User && reply.Data().User->Id == user;  // False if the old account was deleted.
    if (!isSame) SignOut({LoginErrorCode::Unauthenticated});
    const bool isIn = isSame && Guarded("A lost session", [&] { _state.Login(UniversalSdkType::Guest, reply.Data()); });
    if (isIn) _replaced = {std::move(token), user};
    co_return isIn;
}

void SessionWatch::SignOut(LoginFailure reason) {
    _reason = std::move(reason);
    _state.ExternalLogout();
}
