#pragma once

#include <string>

#include "online/accounts/session/account_state_manager.h"

class AgentHub;

// Sends the login request. A successful reply signs the player in.
class UserAuthExtensions : public Owner {
public:
    explicit UserAuthExtensions(Scope& app);

    Task<LoginGenericResult> LoginByCredential(UniversalSdkType kind, std::string credential);
    // Only the latest call counts. An earlier one that is still under way ends with Cancelled.
    Task<LoginGenericResult> LoginByPassword(UniversalSdkType kind, std::string account, std::string password);

    std::string GuestCredential() const;  // What a guest sends to log in.
    // Stores the guest's id for the next login.
    void KeepGuestId(const std::optional<UserAuthService::NativeUserInfo>& guest);

    Result<Nothing, LoginFailure> AccountTypeCheck(UniversalSdkType kind) const;
    Result<Nothing, LoginFailure> InternetReachabilityCheck() const;

    LoginFailure KindNotSupported() const;

    Task<LoginGenericResult> SetupAgentHubUserInfoAndCatchApiException(
        UniversalSdkType kind, Task<ApiResult<UserAuthService::LoginReply>> call);

    // Ends the current session at the server, but does not sign the player out on this device.
    Task<> RevokeLatestSessionOrDefault();

private:
    void TellAgent(UniversalSdkType kind, const UserAuthService::LoginReply& reply);
    LoginFailure Refused(UniversalSdkType kind, const Errors::ApiException& error);

    AccountStateManager& _state;
    AgentHub& _hub;
    const Accounts::Localization& _texts;
    LogHelper& _log;
    int _passwordLogins = 0;  // The number of password logins begun so far.
};
