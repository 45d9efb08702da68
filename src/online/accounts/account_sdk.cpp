#include "online/accounts/account_sdk.h"

#include <fmt/format.h>

#include <stdexcept>

#include "online/accounts/sign_in/session_watch.h"
#include "online/platform/agents/agent_hub.h"

AccountSdk& AccountSdk::Bootstrap(Scope& app, const AccountSdkConfig& config) {
    if (AccountSdk* running = app.Find<AccountSdk>()) return *running;
    if (!app.Find<AccountStateManager>()) app.Make<AccountStateManager>(app, config.Core, config.Config);
    AccountSdk& sdk = app.Make<AccountSdk>(app);
    sdk.StateManager.Events.Initialized();
    return sdk;
}

AccountSdk::AccountSdk(Scope& app)
    : StateManager(app.Need<AccountStateManager>()),
      _screens(app.Get<AccountScreens>()),
      _ui(app.Get<Accounts::CommonUiUtil>()),
      _texts(app.Get<Accounts::Localization>()),
      _renewal(app.Get<SessionRenewal>()),
      _agents(app.Get<AgentSignIn>()),
      _signIn(app.Get<SignIn>()),
      _signOut(app.Get<SignOut>()),
      _binding(app.Get<AccountBinding>()),
      _pages(app.Get<AccountPages>()),
      _log(app.Get<ServicesLog>()) {
    Root = _ui.ShowLoadingTransformParent = _ui.ShowLoadingCloudSaveParent = _screens.GetCloudSaveCanvas();
    _screens.InstallUiActions();
    app.Get<SessionWatch>();
    app.Need<AgentHub>().Callback.onDisAgreePrivacy.Listen(*this,
                                                           [this](const auto& extra) { OnDisAgreePrivacy(extra); });
}

Task<SdkState> AccountSdk::GetUserProfile(GetUserProfileMode mode) {
    SdkState& state = StateManager.State;
    if (mode == GetUserProfileMode::Local) co_return state;

    const std::string token = state.Session.Token;
    const ApiResult<UserAuthService::LoginReply> reply = co_await StateManager.RequestProfile();
    if (!reply.IsOk()) throw reply.Error();
    if (!reply.Data().User) throw std::runtime_error("the reply has no user");
    if (StateManager.IsCurrentToken(token)) state.User = Accounts::User::From(reply.Data());
    _log.Log(fmt::format("[nativeUserInfo] refresh user profile, nativeUser is null: {}",
                         reply.Data().NativeUser ? "False" : "True"));
    co_return state;
}

void AccountSdk::SwitchLanguage(std::string language) {
    if (language == "ChineseSimplified") language = "Chinese";
    _texts.SetCurrentLanguage(language);
    StateManager.Core.Context.SetGameLang(std::move(language));
}

void AccountSdk::OnDisAgreePrivacy(const std::string& extra) {
    _signOut.LogoutAll();
    StateManager.Events.DisAgreePrivacy(extra);
}
