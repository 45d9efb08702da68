#pragma once

#include <functional>
#include <optional>
#include <string>

#include "online/accounts/session/session_renewal.h"
#include "online/accounts/sign_in/agent_sign_in.h"

struct LoginOptions {
    std::optional<UniversalSdkType> Type;  // By default the distribution's first.
    std::optional<bool> AutoRenew;         // By default as suits the kind.
    std::string Extra;                     // For the platform's agent.
    std::function<void(bool renewed)> AfterRenew;
    bool DisableLoadingScreen = false;
    bool DisableAutoLoginAfterAutoRenew = false;  // A renewal that fails is the end.
};

// The whole way in: it renews the cached session where it may, and else logs in as the kind asks: as a guest, through
// a platform's agent, or by the password that the player types into the screens.
class SignIn : public Owner {
public:
    explicit SignIn(Scope& app);

    static LoginOptions GetDefaultLoginOptionsByLoginType(UniversalSdkType kind);

    // The task fails only for a distribution that names no kind, or no agent for it.
    Task<LoginGenericResult> Login(LoginOptions options = {});

private:
    // These get options that name their kind and whether to renew.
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
