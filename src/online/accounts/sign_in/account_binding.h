#pragma once

#include <optional>
#include <string>

#include "online/accounts/sign_in/agent_sign_in.h"

// A refusal of the service comes as its own number, which need not be one of these.
ENUM(BindErrorKind, AlreadyExists, NotFound, Unauthenticated, InvalidArgument, UnExpected, NativeClientError, Timeout);

using BindGenericResult = Result<SdkState, Failure<BindErrorKind>>;
using InspectGenericResult = Result<UserAuthService::InspectResult, Failure<UserAuthService::InspectErrorKind>>;

// Ties a platform's account to the one that is signed in. The tasks fail for other kinds than Google and Apple.
class AccountBinding : public Owner {
public:
    explicit AccountBinding(Scope& app);

    // Unauthenticated when the player has signed out or in meanwhile.
    Task<BindGenericResult> Bind(UniversalSdkType kind, std::string extra);

    // Whether the service knows the platform's account. One that could not be asked does not.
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
