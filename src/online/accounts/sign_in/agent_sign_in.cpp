#include "online/accounts/sign_in/agent_sign_in.h"

#include <fmt/format.h>

#include <stdexcept>

#include "online/platform/agents/agent_hub.h"

AgentSignIn::AgentSignIn(Scope& app)
    : _state(app.Need<AccountStateManager>()),
      _hub(app.Need<AgentHub>()),
      _auth(app.Get<UserAuthExtensions>()),
      _notification(app.Get<LoginNotification>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _texts(app.Get<Accounts::Localization>()),
      _log(app.Get<ServicesLog>()) {
    _hub.Callback.onSwitchUser.Listen(*this, [this](const auto& answer) { OnSwitchUserHandle(answer.text); });
}

Task<AgentLoginResult> AgentSignIn::AgentLogin(UniversalSdkType kind, std::string extra) {
    _log.Log("Call agentLogin");
    BaseAccountAgent* const called = _hub.GetAccountAgent(kind);
    if (!called) throw std::invalid_argument("invalid agent config");

    const auto isCalled = [&](const BaseAccountAgent* agent) {
        _log.Log(fmt::format("is the some agent: {}", agent == called ? "True" : "False"));
        return agent == called;
    };
    const Owner waiting;
    Event<AgentLoginResult> answered;
    _hub.Callback.onLogin.Listen(waiting, [&](const SdkCallback::AccountAnswer& answer) {
        _log.Log("receive agent callback");
        _log.Log("agent onLoginCallback receive: ");
        if (isCalled(answer.agent)) answered.Raise(AgentLoginResponse{answer.text});
    });
    _hub.Callback.onLoginFail.Listen(waiting, [&](const SdkCallback::LoginFailure& failure) {
        _log.Log("receive agent LoginFail callback");
        if (isCalled(failure.agent)) answered.Raise(failure.error);
    });

    // Created first, because the agent may answer during the call.
    const Task<AgentLoginResult> next = answered.Next();
    called->callLogin(extra);
    const AgentLoginResult answer = co_await next;
    if (!answer.IsOk()) _notification.ShowLoginError(answer.Error().errorCode);
    _log.Log("receive message in subject observer");
    co_return answer;
}

void AgentSignIn::AgentLogout(UniversalSdkType kind) {
    if (BaseAccountAgent* agent = _hub.GetAccountAgent(kind)) agent->callLogout("");
}

void AgentSignIn::LogOutOfFirstAgent() {
    if (BaseAccountAgent* agent = _hub.Account()) agent->callLogout("");
}

void AgentSignIn::FollowAgentLogout() {
    _hub.Callback.onLogout.Listen(_state.AgentLogoutWatch, [this](auto) { onAgentLogout(); });
}

void AgentSignIn::onAgentLogout() {
    _state.Logout();
    const AccountOutcome outcome{true, _texts.Text("cloudsave/logout_success")};
    _log.Log("Logout end " + outcome.ToString());
    _ui.Toast(outcome.message);
    _ui.HideLoading();
}

// Signs in with the Game4399 account that the player has chosen on the platform.
Task<> AgentSignIn::OnSwitchUserHandle(std::string credential) {
    const LoginGenericResult result = co_await _auth.LoginByCredential(UniversalSdkType::Game4399, credential);
    if (!result.IsOk()) {
        const UniversalSdkType kind = _state.State.Session.LoginBy;
        _state.ExternalLogout();
        AgentLogout(kind);
        _ui.Toast(_texts.Text("切换账号失败"));
    }
    _state.Events.OnAccountChanged(result);
}
