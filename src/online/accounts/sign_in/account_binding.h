#pragma once

#include <optional>
#include <string>

#include "online/accounts/sign_in/agent_sign_in.h"

// If the service refuses, its own error number is used, which may not be listed here.
ENUM(BindErrorKind, AlreadyExists, NotFound, Unauthenticated, InvalidArgument, UnExpected, NativeClientError, Timeout);

using BindGenericResult = Result<SdkState, Failure<BindErrorKind>>;
using InspectGenericResult = Result<UserAuthService::InspectResult, Failure<UserAuthService::InspectErrorKind>>;

// Binds a platform's account to the signed-in one. Only Google and Apple are supported; for other kinds the tasks fail.
class AccountBinding : public Owner {
public:
    explicit AccountBinding(Scope& app);

    // Fails with Unauthenticated if the player has signed out or in meanwhile.
    Task<BindGenericResult> Bind(UniversalSdkType kind, std::string extra);

    // Whether the service knows the platform's account. Also false if the service could not be asked.
    Task<InspectGenericResult> Inspect(UniversalSdkType kind);

private:
    template <typename Profile>
    Task<BindGenericResult> TakeProfile(UniversalSdkType kind, Task<ApiResult<Profile>> call,
                                        std::optional<Profile> Accounts::User::*member);
    Task<BindGenericResult> SendBinding(UniversalSdkType kind, const std::string& credential);
    Task<ApiResult<UserAuthService::InspectResult>> SendInspection(UniversalSdkType kind,
                                                                   const std::string& credential) const;
    void LogUnreadableCredential(UniversalSdkType kind);

    AccountStateManager& _state;
    AgentSignIn& _agents;
    LogHelper& _log;
};
