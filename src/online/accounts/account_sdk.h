#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <utility>

#include "online/accounts/screens/account_pages.h"
#include "online/accounts/sign_in/account_binding.h"
#include "online/accounts/sign_in/sign_in.h"
#include "online/accounts/sign_in/sign_out.h"

struct AccountSdkConfig {
    PandrelServiceCore& Core;
    GameConfig& Config;
};

enum class GetUserProfileMode { Local, Remote };

// The game's access to the accounts. Logins run in the app's scope, so they outlive their screens.
class AccountSdk : public Owner {
public:
    // Returns the app's AccountSdk, and creates it if necessary. Needs the AgentHub. Signs nobody in.
    static AccountSdk& Bootstrap(Scope& app, const AccountSdkConfig& config);
    explicit AccountSdk(Scope& app);

    Task<LoginGenericResult> Login(LoginOptions options = {}) { return _signIn.Login(std::move(options)); }
    Task<LoginGenericResult> Login(UniversalSdkType kind, std::string extra = "") {
        return Login({.Type = kind, .Extra = std::move(extra)});
    }
    Task<LoginGenericResult> Login(UniversalSdkType kind, std::same_as<bool> auto autoRenew) {
        return Login({.Type = kind, .AutoRenew = autoRenew});
    }
    static LoginOptions GetDefaultLoginOptionsByLoginType(UniversalSdkType kind) {
        return SignIn::GetDefaultLoginOptionsByLoginType(kind);
    }

    bool HasSession() const { return _renewal.HasSession(); }
    Task<LoginGenericResult> Renew() { return Renew(StateManager.Config.GetDefaultGrantTypeKey()); }
    Task<LoginGenericResult> Renew(UniversalSdkType kind) { return _renewal.Renew(kind); }

    Task<AgentLoginResult> AgentLogin(UniversalSdkType kind, std::string extra = "") {
        return _agents.AgentLogin(kind, std::move(extra));
    }
    void AgentLogout(UniversalSdkType kind) { _agents.AgentLogout(kind); }
    void Logout(std::function<void()> afterwards = {}, bool needWarning = false) {
        _signOut.Logout(std::move(afterwards), needWarning);
    }

    const Accounts::User& GetUserInfo() const { return StateManager.State.User; }

    // With GetUserProfileMode::Remote, asks the service, and throws if that fails.
    Task<SdkState> GetUserProfile(GetUserProfileMode mode);

    Task<BindGenericResult> Bind(UniversalSdkType kind, std::string extra = "") {
        return _binding.Bind(kind, std::move(extra));
    }
    Task<InspectGenericResult> Inspect(UniversalSdkType kind) { return _binding.Inspect(kind); }
    void BindEmail() { _pages.BindEmail(); }
    void LogOff() { _pages.LogOff(); }
    std::string GetLogOffURL() const { return _pages.GetLogOffURL(); }

    // Sets the language, such as "Chinese", of the texts and of the services' answers.
    void SwitchLanguage(std::string language);

    AccountSdk& ShowUiView() { return Tell(&AccountScreens::ShowView); }
    AccountSdk& HideUiView() { return Tell(&AccountScreens::HideView); }
    AccountSdk& ShowAccountData() { return Tell(&AccountScreens::ClickDataBtn); }
    AccountSdk& ShowCloudInfo() { return Tell(&AccountScreens::ClickInfoBtn); }
    AccountSdk& ShowCloudSaveInfo() { return ShowCloudInfo(); }
    AccountSdk& ShowUIRightBottom() { return Tell(&AccountScreens::ShowRightBottom); }
    AccountSdk& HideUIRightBottom() { return Tell(&AccountScreens::HideRightBottom); }
    AccountSdk& SetCanvasSortingOrder(int order) { return Tell(&AccountScreens::SetCanvasSortingOrder, order); }
    void ShowAccountInformationBtn() { _screens.SetAccountInformationBtnActive(true); }
    void HideAccountInformationBtn() { _screens.SetAccountInformationBtnActive(false); }
    void ShowMsg(std::string text) { _ui.Toast(std::move(text)); }

    AccountStateManager& StateManager;
    Ref<Object> Root;  // The canvas of the accounts' screens.

private:
    template <typename... Arguments>
    AccountSdk& Tell(void (AccountScreens::*order)(Arguments...), Arguments... arguments) {
        (_screens.*order)(arguments...);
        return *this;
    }
    void OnDisAgreePrivacy(const std::string& extra);

    AccountScreens& _screens;
    Accounts::CommonUiUtil& _ui;
    Accounts::Localization& _texts;
    SessionRenewal& _renewal;
    AgentSignIn& _agents;
    SignIn& _signIn;
    SignOut& _signOut;
    AccountBinding& _binding;
    AccountPages& _pages;
    LogHelper& _log;
};
