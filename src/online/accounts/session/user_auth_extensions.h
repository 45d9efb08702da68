#pragma once

#include <string>

#include "online/accounts/session/account_state_manager.h"

class AgentHub;

// The login request itself. Its reply signs the player in and is told to the platform's agent; raising the events and
// telling the player is the caller's part.
class UserAuthExtensions : public Owner {
public:
    explicit UserAuthExtensions(Scope& app);

    Task<LoginGenericResult> LoginByCredential(UniversalSdkType kind, std::string credential);
    // The last one begun counts. An earlier one that is still under way is Cancelled, and has no effect.
    Task<LoginGenericResult> LoginByPassword(UniversalSdkType kind, std::string account, std::string password);

    // What a guest proves himself by, and what he will from now on.
    std::string GuestCredential() const;
    void KeepGuestId(const std::optional<UserAuthService::NativeUserInfo>& guest);

    // The two checks before a password is sent.
    Result<Nothing, LoginFailure> AccountTypeCheck(UniversalSdkType kind) const;
    Result<Nothing, LoginFailure> InternetReachabilityCheck() const;

    LoginFailure KindNotSupported() const;

    Task<LoginGenericResult> SetupAgentHubUserInfoAndCatchApiException(
        UniversalSdkType kind, Task<ApiResult<UserAuthService::LoginReply>> call);

    // Ends at the server the session that is the current one now, whichever is when the request arrives.
    Task<> RevokeLatestSessionOrDefault();

private:
    void TellAgent(UniversalSdkType kind, const UserAuthService::LoginReply& reply);
    LoginFailure Refused(UniversalSdkType kind, const Errors::ApiException& error);

    AccountStateManager& _state;
    AgentHub& _hub;
    const Accounts::Localization& _texts;
    LogHelper& _log;
    int _passwordLogins = 0;  // Begun so far.
};
