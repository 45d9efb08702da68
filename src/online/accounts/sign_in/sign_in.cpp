#include "online/accounts/sign_in/sign_in.h"

#include <stdexcept>
#include <utility>

#include "engine/task/waiting.h"

SignIn::SignIn(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _renewal(app.Get<SessionRenewal>()),
      _auth(app.Get<UserAuthExtensions>()),
      _agents(app.Get<AgentSignIn>()),
      _notification(app.Get<LoginNotification>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _screens(app.Get<AccountScreens>()),
      _bus(app.Get<EventBus>()),
      _log(app.Get<ServicesLog>()) {}

LoginOptions SignIn::GetDefaultLoginOptionsByLoginType(UniversalSdkType kind) {
    using enum UniversalSdkType;
    return {.Type = kind, .AutoRenew = kind == Phone || kind == Email || kind == Steam || kind == Guest};
}

Task<LoginGenericResult> SignIn::Login(LoginOptions options) {
    if (!options.Type) options.Type = _state.Config.GetDefaultGrantTypeKey();
    if (!options.AutoRenew) options.AutoRenew = GetDefaultLoginOptionsByLoginType(*options.Type).AutoRenew;
    if (const auto online = _auth.InternetReachabilityCheck(); !online.IsOk()) co_return online.Error();

    const int signInsBefore = _state.SignInCount();
    const bool renews = *options.AutoRenew && _renewal.HasSession();
    const Task<LoginGenericResult> road = renews ? RenewOrLogIn(options) : LoginByUniversalType(options);
    const LoginGenericResult result = co_await road;

    if (result.IsOk()) _agents.FollowAgentLogout();
    const bool rejected =
        FailedWith(result, LoginErrorCode::Unauthenticated) || FailedWith(result, LoginErrorCode::UnExpectError);
    if (rejected && _state.SignInCount() == signInsBefore) _agents.LogOutOfFirstAgent();
    co_return result;
}

Task<LoginGenericResult> SignIn::RenewOrLogIn(LoginOptions options) {
    const auto renew = [&] { return _renewal.Renew(*options.Type); };
    const LoginGenericResult renewed = co_await playLoadingAnimation(options, renew);
    const bool expired = FailedWith(renewed, LoginErrorCode::Unauthenticated);
    const bool overtaken = FailedWith(renewed, LoginErrorCode::Cancelled);
    const bool hasPassword = IsPasswordKind(*options.Type);
    // If the server does not answer, the player is not asked for his password.
    const bool mayLogIn = !renewed.IsOk() && !overtaken && (!hasPassword || IsRefusal(renewed.Error()));
    const bool logsIn = mayLogIn && !options.DisableAutoLoginAfterAutoRenew;
    const bool isToldLater = logsIn && !hasPassword;
    if (!expired && !overtaken && !isToldLater) _notification.ShowUINotification(renewed);
    if (options.AfterRenew) options.AfterRenew(renewed.IsOk());

    if (logsIn) co_return co_await LoginByUniversalType(options);
    if (expired) _state.ExternalLogout();
    co_return renewed;
}

Task<LoginGenericResult> SignIn::LoginByUniversalType(LoginOptions options) {
    const UniversalSdkType kind = *options.Type;
    if (kind == UniversalSdkType::Unknown) throw std::invalid_argument("invalid grantType config");
    if (!_state.AcceptLoginType(kind)) co_return _auth.KindNotSupported();
    if (IsPasswordKind(kind)) co_return co_await LoginByPasswordAuth();

    const auto logIn = [&] { return kind == UniversalSdkType::Guest ? LoginByGuestAuth() : LoginByAgent(options); };
    co_return co_await playLoadingAnimation(options, logIn);
}

Task<LoginGenericResult> SignIn::playLoadingAnimation(const LoginOptions& options,
                                                      std::function<Task<LoginGenericResult>()> start) {
    const bool shown = !options.DisableLoadingScreen;
    if (shown) _ui.ShowLoading(Accounts::CommonUiUtil::LoginSeconds);
    const Task<LoginGenericResult> work = start();
    co_await AnyOf(work);
    if (shown) _ui.HideLoading();
    co_return work.Answer();
}

// Shows the password screens and waits for their first result. Returns Cancelled if the player closes them.
Task<LoginGenericResult> SignIn::LoginByPasswordAuth() {
    const Owner waiting;
    Event<LoginGenericResult> ended;
    const auto cancel = [&] { ended.Raise(LoginFailure{LoginErrorCode::Cancelled}); };
    _bus.Listen<NewUIEventEnum::CloseCloudSaveView>(waiting, cancel);
    _bus.Listen<NewUIEventEnum::CloseLoginView>(waiting, cancel);
    _state.Events.LoginResultAction.Listen(waiting, [&](const AccountGenericResult& result) {
        if (result.IsOk()) return ended.Raise(_state.State);
        const AccountFailure& failure = result.Error();
        ended.Raise(LoginFailure{LoginErrorCode(failure.Error.ErrCode), failure.Description, failure.Details});
    });

    const Task<LoginGenericResult> first = ended.Next();
    _screens.ShowView();
    _screens.ShowPasswordLoginUI();
    co_return co_await first;
}

Task<LoginGenericResult> SignIn::LoginByGuestAuth() {
    const LoginGenericResult result =
        co_await LoginByCredentialAndSendEvent(UniversalSdkType::Guest, _auth.GuestCredential());
    if (result.IsOk()) _auth.KeepGuestId(result.Data().User.NativeUserInfo);
    _notification.ShowUINotification(result);
    co_return result;
}

Task<LoginGenericResult> SignIn::LoginByAgent(LoginOptions options) {
    const UniversalSdkType kind = *options.Type;
    if (!*options.AutoRenew) _auth.RevokeLatestSessionOrDefault();
    const AgentLoginResult answer = co_await _agents.AgentLogin(kind, options.Extra);
    if (!answer.IsOk()) {
        const LoginFailure failure = AgentHasFailed(kind, answer.Error());
        _notification.ShowUINotification(failure);
        co_return failure;
    }

    _log.Log("send login request, type: " + EnumName(kind));
    _log.Log("send login request, ");
    const LoginGenericResult result = co_await LoginByCredentialAndSendEvent(kind, answer.Data().Json);
    if (!FailedWith(result, LoginErrorCode::Unauthenticated)) _notification.ShowUINotification(result);
    co_return result;
}

LoginFailure SignIn::AgentHasFailed(UniversalSdkType kind, const SdkError& error) {
    constexpr LoginErrorCode Code = LoginErrorCode::NativeClientError;
    _log.Log("login failed, native error: " + error.errorCode);
    _state.Events.OnLoginResultAction(
        AccountFailure{.Error = {kind, false, int(Code), "", error.errorCode, error.message}});
    return {.Error = Code, .Exception = std::make_exception_ptr(NativeClientException(error.errorCode, error.message))};
}

Task<LoginGenericResult> SignIn::LoginByCredentialAndSendEvent(UniversalSdkType kind, std::string credential) {
    const LoginGenericResult result = co_await _auth.LoginByCredential(kind, std::move(credential));
    if (result.IsOk()) {
        _state.Events.OnLoginResultAction(AccountSuccessResult{kind});
        co_return result;
    }

    const LoginFailure& failure = result.Error();
    AccountFailResult told{kind, false, int(LoginErrorCode::InternalError), "unknown exception"};
    if (const std::optional<Errors::ApiException> error = ServiceErrorOf(failure)) {
        told = {kind, false, error->Result.Error, error->Result.Msg};
    } else {
        _log.LogError("login failed at " + _state.Client.UserAuth.BaseUrl);
    }
    _state.Events.OnLoginResultAction(AccountFailure{told, failure.Description, failure.Details, failure.Exception});
    co_return result;
}
