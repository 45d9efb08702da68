#include "online/accounts/sign_in/account_binding.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

namespace {

// Throws JsonError.
template <typename Arguments>
Arguments ReadAgentCredential(const std::string& json) {
    if (auto arguments = ReadMessage<Arguments>(json, WireJson)) return std::move(*arguments);
    throw JsonError("no credential");
}

template <typename Kind>
Failure<Kind> FailureOfAgent(const SdkError& error) {
    return {.Error = Kind::NativeClientError,
            .Exception = std::make_exception_ptr(NativeClientException(error.errorCode, error.message))};
}

bool CanBeBound(UniversalSdkType kind) { return kind == UniversalSdkType::Google || kind == UniversalSdkType::Apple; }

}  // namespace

AccountBinding::AccountBinding(Scope& app)
    : _state(app.Need<AccountStateManager>()), _agents(app.Get<AgentSignIn>()), _log(app.Get<ServicesLog>()) {}

Task<BindGenericResult> AccountBinding::Bind(UniversalSdkType kind, std::string extra) {
    if (kind == UniversalSdkType::Unknown) kind = _state.Config.GetDefaultGrantTypeKey();
    if (kind == UniversalSdkType::Unknown) throw std::invalid_argument("invalid grantType config");
    if (IsPasswordKind(kind)) throw std::invalid_argument("binding a password account is not implemented");

    const std::string token = _state.State.Session.Token;
    const AgentLoginResult answer = co_await _agents.AgentLogin(kind, std::move(extra));
    _log.Log("send bind request, type: " + EnumName(kind));
    if (!answer.IsOk()) co_return FailureOfAgent<BindErrorKind>(answer.Error());
    if (!CanBeBound(kind)) throw std::invalid_argument("bind type not supported");
    if (!_state.IsCurrentToken(token)) co_return Failure<BindErrorKind>{BindErrorKind::Unauthenticated};
    try {
        co_return co_await SendBinding(kind, answer.Data().Json);
    } catch (const JsonError&) {
        LogUnreadableCredential(kind);
        co_return Failure<BindErrorKind>{.Error = BindErrorKind::Unauthenticated,
                                         .Exception = std::current_exception()};
    }
}

template <typename Profile>
Task<BindGenericResult> AccountBinding::TakeProfile(UniversalSdkType kind, Task<ApiResult<Profile>> call,
                                                    std::optional<Profile> Accounts::User::*member) {
    const std::string token = _state.State.Session.Token;
    const ApiResult<Profile> reply = co_await std::move(call);
    if (!reply.IsOk()) {
        _log.LogError("bind failed and got api exception, type: " + EnumName(kind));
        co_return Failure<BindErrorKind>{.Error = BindErrorKind(reply.Error().Result.Error),
                                         .Exception = std::make_exception_ptr(reply.Error())};
    }
    if (!_state.IsCurrentToken(token)) co_return Failure<BindErrorKind>{BindErrorKind::Unauthenticated};
    _log.Log("bind success, type: " + EnumName(kind));
    _state.State.User.*member = reply.Data();
    co_return _state.State;
}

Task<BindGenericResult> AccountBinding::SendBinding(UniversalSdkType kind, const std::string& credential) {
    const UserAuthService::UserProfileClient& client = _state.Client.UserProfile;
    if (kind == UniversalSdkType::Apple) {
        const auto apple = ReadAgentCredential<UserAuthService::AppleLogin>(credential);
        return TakeProfile(kind, client.BindingWithAppleIdAsync(apple), &Accounts::User::Apple);
    }
    const auto google = ReadAgentCredential<UserAuthService::GooglePlayLoginArgs>(credential);
    return TakeProfile(kind, client.BindingWithGooglePlayAsync(google), &Accounts::User::GooglePlay);
}

Task<InspectGenericResult> AccountBinding::Inspect(UniversalSdkType kind) {
    if (!CanBeBound(kind)) throw std::invalid_argument("inspect type not supported");
    const AgentLoginResult answer = co_await _agents.AgentLogin(kind, "");
    if (!answer.IsOk()) co_return FailureOfAgent<UserAuthService::InspectErrorKind>(answer.Error());
    try {
        const ApiResult<UserAuthService::InspectResult> reply = co_await SendInspection(kind, answer.Data().Json);
        if (reply.IsOk()) co_return reply.Data();
        _log.LogError("inspect failed and got api exception, type: " + EnumName(kind));
    } catch (const JsonError&) {
        LogUnreadableCredential(kind);
    }
    co_return UserAuthService::InspectResult{.Ok = false};
}

Task<ApiResult<UserAuthService::InspectResult>> AccountBinding::SendInspection(UniversalSdkType kind,
                                                                               const std::string& credential) const {
    const UserAuthService::UserProfileClient& client = _state.Client.UserProfile;
    if (kind == UniversalSdkType::Apple)
        return client.InspectWithAppleIdAsync(ReadAgentCredential<UserAuthService::AppleLogin>(credential));
    return client.InspectWithGooglePlayAsync(ReadAgentCredential<UserAuthService::GooglePlayLoginArgs>(credential));
}

// Leaves out the JSON error's text, which may quote the credential.
void AccountBinding::LogUnreadableCredential(UniversalSdkType kind) {
    _log.LogError(fmt::format("bind failed and got unknown exception, type: {}, e: JsonError", EnumName(kind)));
}
