#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "online/accounts/clients/account_clients.h"
#include "online/accounts/session/sdk_events.h"
#include "online/accounts/session/sdk_state.h"
#include "online/services/service_core.h"

// Holds who is signed in. A cached session must be renewed before its player counts as signed in.
class AccountStateManager : public Owner, private OwnerWatch {
public:
    AccountStateManager(Scope& app, PandrelServiceCore& core, GameConfig& config);

    bool HasLoggedIn() const { return State.Status == LoginStatus::LoggedIn; }

    // Holds the signed-in player's objects until he signs out or another player signs in.
    // Throws if nobody is signed in.
    Scope& AccountScope();

    // Both throw std::runtime_error and change nothing if the reply has no user or no token.
    void Login(UniversalSdkType kind, const UserAuthService::LoginReply& reply);
    void Login(const UserAuthService::LoginReply& reply, const GrantInfo& grant);

    void Logout();
    void ExternalLogout();  // Signs out like Logout, but does not raise LogoutAction.

    // Tries once to renew the cached session.
    Task<bool> Renew() { return Renew(Config.GetDefaultGrantTypeKey()); }
    Task<bool> Renew(UniversalSdkType kind);

    // The steps of a renewal. After RequestProfile, check with IsCurrentToken that the player has not signed out.
    std::optional<Accounts::Session> CachedSessionFor(UniversalSdkType kind) const;
    Task<ApiResult<UserAuthService::LoginReply>> RequestProfile() const;
    bool IsCurrentToken(std::string_view token) const { return token == State.Session.Token; }
    void TakeRenewal(const UserAuthService::LoginReply& reply, UniversalSdkType cachedKind, UniversalSdkType kind);
    void HandleBanInfo(const std::map<std::string, std::string>& details);

    bool AcceptLoginType(UniversalSdkType kind) const;
    bool AcceptRegisterType(UniversalSdkType kind) const;
    bool OnlyLoginByOAuth() const { return !Config.Distro.GetPasswordAuth(); }

    // Returns Email, Phone or Unknown.
    static UniversalSdkType MatchAccountTypeByAccount(std::string_view account);

    // The number of successful logins and renewals.
    int SignInCount() const { return _signInCount; }

    SdkState State;
    SdkEvents& Events;
    PandrelServiceCore& Core;
    GameConfig& Config;
    APIsClient Client;

    // Owns the listener for sign-outs on the platform's side.
    Owner AgentLogoutWatch;

private:
    using AllowedAccounts = PasswordAuthAccountType (*)(const PasswordAuthGrantType&);

    void OwnerEnded() override { _account.reset(); }  // Called when the app ends.

    bool Accepts(UniversalSdkType kind, AllowedAccounts allowedBy) const;
    bool EndAccountOfOthers(int64_t userId);
    void SignInAs(Accounts::User user);

    Scope& _app;
    LogHelper& _log;
    int _signInCount = 0;
    int64_t _accountsUser = 0;  // The owner of `_account`. A ban notice can change State.User.Id, but not this.
    std::unique_ptr<Scope> _account;
};

// True for Phone, Email and AccountName.
bool IsPasswordKind(UniversalSdkType kind);
