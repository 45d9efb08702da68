#pragma once

#include <functional>
#include <optional>
#include <string>

#include "online/accounts/session/session_renewal.h"
#include "online/accounts/sign_in/agent_sign_in.h"

struct LoginOptions {
    std::optional<UniversalSdkType> Type;  // By default the distribution's first kind.
    std::optional<bool> AutoRenew;         // By default true for Phone, Email, Steam and Guest.
    std::string Extra;                     // Passed to the platform's agent.
    std::function<void(bool renewed)> AfterRenew;
    bool DisableLoadingScreen = false;
    bool DisableAutoLoginAfterAutoRenew = false;  // A failed renewal is not followed by a login.
};

// Signs the player in. If allowed, tries to renew the cached session first.
class SignIn : public Owner {
public:
    explicit SignIn(Scope& app);

    static LoginOptions GetDefaultLoginOptionsByLoginType(UniversalSdkType kind);

    // Throws if no kind of login is chosen or configured, or if the platform lacks the agent that the kind needs.
    Task<LoginGenericResult> Login(LoginOptions options = {});

private:
    // `options` must have Type and AutoRenew.
    Task<LoginGenericResult> RenewOrLogIn(LoginOptions options);
    Task<LoginGenericResult> LoginByUniversalType(LoginOptions options);
    Task<LoginGenericResult> LoginByAgent(LoginOptions options);
    Task<LoginGenericResult> playLoadingAnimation(const LoginOptions& options,
                                                  std::function<Task<LoginGenericResult>()> start);

    Task<LoginGenericResult> LoginByPasswordAuth();
    Task<LoginGenericResult> LoginByGuestAuth();
    Task<LoginGenericResult> LoginByCredentialAndSendEvent(UniversalSdkType kind, std::string credential);
    LoginFailure AgentHasFailed(UniversalSdkType kind, const SdkError& error);

    AccountStateManager& _state;
    SessionRenewal& _renewal;
    UserAuthExtensions& _auth;
    AgentSignIn& _agents;
    LoginNotification& _notification;
    Accounts::CommonUiUtil& _ui;
    AccountScreens& _screens;
    EventBus& _bus;
    LogHelper& _log;
};
