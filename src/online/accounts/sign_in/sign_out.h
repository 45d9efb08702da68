#pragma once

#include <functional>

#include "online/accounts/sign_in/agent_sign_in.h"

class AgentHub;

// Signs the player out on this device. The server is not told. If the player signed in through a platform's agent, the
// session ends only when that agent answers. LogoutAtOnce does not wait for it.
class SignOut : public Owner {
public:
    explicit SignOut(Scope& app);

    // With `needWarning` the player is asked first.
    void Logout(std::function<void()> afterwards, bool needWarning);

    AccountOutcome LogoutAll();
    void ExternalLogout();  // Signs out without raising LogoutAction.

    // Signs out at once, without asking a platform's agent.
    AccountOutcome LogoutAtOnce();

private:
    AccountOutcome LoggedOut() const { return {true, _texts.Text("cloudsave/logout_success")}; }
    void FinishExternalLogout();

    AccountStateManager& _state;
    AgentHub& _hub;
    AgentSignIn& _agents;
    Accounts::CommonUiUtil& _ui;
    const Accounts::Localization& _texts;
    LogHelper& _log;
};
