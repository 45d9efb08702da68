/*
 * Signs the player out along one of two routes. If the hub has an agent for the login type, the
 * code asks that agent to log out and a listener ends the session later; without an agent, the
 * account state changes at once. Logout wraps LogoutAll with an optional question to the player,
 * while ExternalLogout ends in FinishExternalLogout on both routes.
 */
#include "online/accounts/sign_in/sign_out.h"

#include "engine/base/while_alive.h"
#include "online/platform/agents/agent_hub.h"

namespace {

constexpr float SecondsOfSigningOut = 1;

}  // namespace

SignOut::SignOut(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _hub(app.Need<AgentHub>()),
      _agents(app.Get<AgentSignIn>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _texts(app.Get<Accounts::Localization>()),
      _log(app.Get<ServicesLog>()) {}

void SignOut::Logout(std::function<void()> afterwards, bool needWarning) {
    // Captures `afterwards` by value, because the dialog can run this closure after Logout has
    // returned.
    const std::function<void()> logOut = WhileAlive(*this, [this, afterwards] {
        LogoutAll();
        if (afterwards) afterwards();
    });
    if (!needWarning) return logOut();
    _ui.ShowNewDialogWindow({.owner = _ui.ShowLoadingTransformParent,
                             .title = _texts.Text("cloudsave/I_mul_tip6"),
                             .content = _texts.Text("cloudsave/confirm_logout"),
                             .onConfirm = logOut,
                             .confirmText = _texts.Text("cloudsave/confirm"),
                             .cancelText = _texts.Text("cloudsave/cancel")});
}

AccountOutcome SignOut::LogoutAll() {
    // Without a login there is nothing to end, so this counts as success and shows neither loading
    // nor a toast.
    if (!_state.HasLoggedIn()) return LoggedOut();
    _ui.ShowLoading(SecondsOfSigningOut);
    if (BaseAccountAgent* agent = _hub.GetAccountAgent(_state.State.CurrentLoginType)) {
        _log.Log("LogOut start");
        _agents.FollowAgentLogout();  // Needed after AccountSdk::Renew, which does not listen for the agent's logout.
        agent->callLogout("");
        return LoggedOut();
    }
    const AccountOutcome outcome = LogoutAtOnce();
    _ui.HideLoading();
    _ui.Toast(outcome.message);
    return outcome;
}

AccountOutcome SignOut::LogoutAtOnce() {
    _log.Log("LogOut start");
    _state.Logout();
    _log.Log("Logout end " + LoggedOut().ToString());
    return LoggedOut();
}

void SignOut::ExternalLogout() {
    _log.Log("LogOut start");
    BaseAccountAgent* agent = _hub.GetAccountAgent(_state.State.Session.LoginBy);
    if (!agent) return FinishExternalLogout();

    // Replaces the login's listener, which would raise LogoutAction.
    _hub.Callback.onLogout.Listen(_state.AgentLogoutWatch, [this](auto) {
        _ui.HideLoading();
        FinishExternalLogout();
    });
    _ui.ShowLoading(SecondsOfSigningOut);
    // Comes after Listen, so that an answer given during this very call still reaches the new
    // listener.
    agent->callLogout("");
}

void SignOut::FinishExternalLogout() {
    _state.ExternalLogout();
    _log.Log("Logout end " + LoggedOut().ToString());
    _ui.Toast(LoggedOut().message);
}
