#pragma once

#include <optional>
#include <string>

#include "online/accounts/sign_in/agent_sign_in.h"

// May also hold an error number of the service that has no name here.
ENUM(BindErrorKind, AlreadyExists, NotFound, Unauthenticated, InvalidArgument, UnExpected, NativeClientError, Timeout);

using BindGenericResult = Result<SdkState, Failure<BindErrorKind>>;
using InspectGenericResult = Result<UserAuthService::InspectResult, Failure<UserAuthService::InspectErrorKind>>;

// Binds a Google or Apple account to the signed-in player's account.
class AccountBinding : public Owner {
public:
    explicit AccountBinding(Scope& app);

    // Fails with Unauthenticated if the player signs in or out meanwhile.
    Task<BindGenericResult> Bind(UniversalSdkType kind, std::string extra);

    // Whether the service knows the platform's account. Also false if the call to the service fails.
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
