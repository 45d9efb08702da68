#include "online/accounts/session/user_auth_extensions.h"

#include <fmt/format.h>

#include <utility>

#include "engine/base/type_name.h"
#include "engine/task/waiting.h"
#include "online/accounts/session/account_cache.h"
#include "online/platform/agents/agent_hub.h"

UserAuthExtensions::UserAuthExtensions(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _hub(app.Need<AgentHub>()),
      _texts(app.Get<Accounts::Localization>()),
      _log(app.Get<ServicesLog>()) {}

Task<LoginGenericResult> UserAuthExtensions::LoginByCredential(UniversalSdkType kind, std::string credential) {
    const UserAuthService::LoginArgs request{.LoginType = kind, .Credential = std::move(credential)};
    return SetupAgentHubUserInfoAndCatchApiException(kind, _state.Client.UserAuth.LoginAsync(request));
}

Task<LoginGenericResult> UserAuthExtensions::LoginByPassword(UniversalSdkType kind, std::string account,
                                                             std::string password) {
    if (const auto allowed = AccountTypeCheck(kind); !allowed.IsOk()) co_return allowed.Error();
    if (const auto online = InternetReachabilityCheck(); !online.IsOk()) co_return online.Error();
    const UserAuthService::LoginArgs request{kind, std::move(account), std::move(password)};
    const int login = ++_passwordLogins;
    const Task<ApiResult<UserAuthService::LoginReply>> call = _state.Client.UserAuth.LoginAsync(request);
    co_await AnyOf(call);
    if (login != _passwordLogins) co_return LoginFailure{LoginErrorCode::Cancelled};
    co_return co_await SetupAgentHubUserInfoAndCatchApiException(kind, call);
}

std::string UserAuthExtensions::GuestCredential() const {
    const PandrelServiceCore& core = _state.Core;
    const UserAuthService::GuestCredential guest{core.Context.UniqueId(),
                                                 Accounts::Cache::GetGuestId(core.Cache, core.Context.DistroId())};
    return WriteJson(guest, PlainJson);
}

void UserAuthExtensions::KeepGuestId(const std::optional<UserAuthService::NativeUserInfo>& guest) {
    const std::string id = guest ? guest->Id.value_or("") : "";
    if (!id.empty()) Accounts::Cache::SaveGuestId(_state.Core.Cache, _state.Core.Context.DistroId(), id);
}

Result<Nothing, LoginFailure> UserAuthExtensions::AccountTypeCheck(UniversalSdkType kind) const {
    if (_state.AcceptLoginType(kind) || _state.OnlyLoginByOAuth()) return Nothing();
    return KindNotSupported();
}

Result<Nothing, LoginFailure> UserAuthExtensions::InternetReachabilityCheck() const {
    if (_state.Core.Http().IsNetworkReachable()) return Nothing();
    return OfflineLoginFailure(_texts);
}

LoginFailure UserAuthExtensions::KindNotSupported() const {
    return {LoginErrorCode::InvalidArgument, _texts.Text("cloudsave/config_not_support_loginType")};
}

Task<LoginGenericResult> UserAuthExtensions::SetupAgentHubUserInfoAndCatchApiException(
    UniversalSdkType kind, Task<ApiResult<UserAuthService::LoginReply>> call) {
    const ApiResult<UserAuthService::LoginReply> reply = co_await std::move(call);
    if (!reply.IsOk()) co_return Refused(kind, reply.Error());
    try {
        _log.Log("login success, type: " + EnumName(kind));
        _state.Login(kind, reply.Data());
        TellAgent(kind, reply.Data());
        co_return _state.State;
    } catch (const std::exception& error) {
        _log.LogError(fmt::format("login failed and got unknown exception, type: {}, e: {}, message: {}",
                                  EnumName(kind), TypeName(typeid(error)), error.what()));
        co_return UnexpectedLoginFailure(std::current_exception(), _texts);
    }
}

// Tells the platform's agent who has signed in.
void UserAuthExtensions::TellAgent(UniversalSdkType kind, const UserAuthService::LoginReply& reply) {
    UserAuthService::NativeUserInfo known = reply.NativeUser.value_or(UserAuthService::NativeUserInfo());
    // A guest's native id is a secret. The platform's agent gets the account's id instead.
    if (kind == UniversalSdkType::Guest || known.Id.value_or("").empty())
        known = {.Id = std::to_string(reply.User->Id), .Name = ""};
    _hub.userInfo.SetUserId(known.Id);
    _hub.userInfo.SetUserName(known.Name);
    if (BaseAccountAgent* agent = _hub.Account()) agent->callLoginConfirmSuccess(known.Extra.value_or(""));
}

LoginFailure UserAuthExtensions::Refused(UniversalSdkType kind, const Errors::ApiException& error) {
    const LoginFailure failure = ToLoginFailure(error, _texts);
    if (failure.Error == LoginErrorCode::PlayerHasBeenBanned) _state.HandleBanInfo(failure.Details);
    const std::string& message = error.Result.Exception ? error.Result.Exception->message : error.Result.Msg;
    _log.LogWarning(fmt::format("login failed, type: {}, e: {}, message: {}, error: {}, description: {}",
                                EnumName(kind), TypeName(typeid(error)), message, EnumName(failure.Error),
                                failure.Description));
    return failure;
}

Task<> UserAuthExtensions::RevokeLatestSessionOrDefault() {
    const auto reply = co_await _state.Client.UserProfile.LogoutAsync();
    if (!reply.IsOk()) _log.LogWarning("RevokeLatestSessionOrDefault failed: " + reply.Error().Result.Msg);
}
