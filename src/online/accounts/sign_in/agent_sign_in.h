#pragma once

#include <string>

#include "online/accounts/screens/login_notification.h"
#include "online/accounts/session/user_auth_extensions.h"
#include "online/platform/agents/agent_parameters.h"

struct AgentLoginResponse {
    std::string Json;  // The credential: a secret.
};
using AgentLoginResult = Result<AgentLoginResponse, SdkError>;

// The accounts' dealings with the platform's account agents: it asks them, and follows what the player does there.
class AgentSignIn : public Owner {
public:
    explicit AgentSignIn(Scope& app);

    // Ends with the answer of that kind's agent, whatever others report meanwhile. Fails where there is none.
    Task<AgentLoginResult> AgentLogin(UniversalSdkType kind, std::string extra);
    void AgentLogout(UniversalSdkType kind);
    void LogOutOfFirstAgent();

    // Until the session is cleared, a sign-out on the platform's side ends it.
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
