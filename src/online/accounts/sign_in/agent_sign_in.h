#pragma once

#include <string>

#include "online/accounts/screens/login_notification.h"
#include "online/accounts/session/user_auth_extensions.h"
#include "online/platform/agents/agent_parameters.h"

struct AgentLoginResponse {
    std::string Json;  // The credential: a secret.
};
using AgentLoginResult = Result<AgentLoginResponse, SdkError>;

class AgentSignIn : public Owner {
public:
    explicit AgentSignIn(Scope& app);

    // Asks the platform's agent for the player's credential. Throws if there is no agent of that kind.
    Task<AgentLoginResult> AgentLogin(UniversalSdkType kind, std::string extra);
    void AgentLogout(UniversalSdkType kind);
    void LogOutOfFirstAgent();

    // From now on, a sign-out on the platform's side also ends the current session.
    void FollowAgentLogout();

private:
    void onAgentLogout();
    Task<> OnSwitchUserHandle(std::string credential);

    AccountStateManager& _state;
    AgentHub& _hub;
    UserAuthExtensions& _auth;
    LoginNotification& _notification;
    Accounts::CommonUiUtil& _ui;
    const Accounts::Localization& _texts;
    LogHelper& _log;
};
