#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/accounts/session/login_result.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/log/log_helper.h"

// Events about the player's account, for the game and for the account screens.
class SdkEvents {
    LogHelper& _log;

public:
    explicit SdkEvents(Scope& app) : _log(app.Get<ServicesLog>()) {}

    Event<> OnInitialized;

    // Successful renewals raise this event, too.
    UiAction<AccountGenericResult> LoginResultAction{_log, "CloudSavaLoginResultAction"};
    UiAction<AccountGenericResult> RenewResultAction{_log, "RenewResultAction"};
    UiAction<AccountGenericResult> SignUpResultAction{_log, "RegisteResultAction"};
    UiAction<AccountGenericResult> LoginResultForRealName{_log, "LoginResultForRealName"};
    // The player has switched accounts on the platform's side, or the switch has failed.
    UiAction<LoginGenericResult> OnAccountChange{_log, "OnChangeAccount"};
    UiAction<bool> LogoutAction{_log, "LogOutAction"};

    // Raised after the player has signed out, or after another player has taken his place.
    Event<> AccountEnded;

    Event<> OnShowPrivacyPolicy, OnClickBindApple, OnClickBindGoogle;
    std::function<void(const std::string& state, const std::string& extra)> OnBindEmail;
    std::function<void(const std::string& extra)> OnDisAgreePrivacy;

    // Questions that the game could answer by setting these functions. So far it sets none.
    std::function<std::string()> OnGetLocalDeviceId, OnGetLocalDataId;
    std::function<bool()> OnGetLegencyAvailable;

    void Initialized() { OnInitialized.Raise(); }
    void OnLoginResultAction(const AccountGenericResult& result) { LoginResultAction.Raise(result); }
    void OnRenewResultAction(const AccountGenericResult& result) { RenewResultAction.Raise(result); }
    void OnSignUpResultAction(const AccountGenericResult& result) { SignUpResultAction.Raise(result); }
    void OnLoginResultForRealName(const AccountGenericResult& result) { LoginResultForRealName.Raise(result); }
    void OnAccountChanged(const LoginGenericResult& result) { OnAccountChange.Raise(result); }
    void OnLogoutAction(bool loggedOut) { LogoutAction.Raise(loggedOut); }
    void ShowPrivacyPolicy() { OnShowPrivacyPolicy.Raise(); }
    void ClickBindApple() { OnClickBindApple.Raise(); }
    void ClickBindGoogle() { OnClickBindGoogle.Raise(); }
    void BindEmail(const std::string& state, const std::string& extra) const {
        if (OnBindEmail) OnBindEmail(state, extra);
    }
    void DisAgreePrivacy(const std::string& extra) const {
        if (OnDisAgreePrivacy) OnDisAgreePrivacy(extra);
    }

    std::optional<std::string> GetLocalDeviceId() const { return Ask(OnGetLocalDeviceId); }
    std::optional<std::string> GetLocalDataId() const { return Ask(OnGetLocalDataId); }
    bool GetLegencyAvailable() const { return Ask(OnGetLegencyAvailable).value_or(false); }

private:
    template <typename T>
    static std::optional<T> Ask(const std::function<T()>& question) {
        return question ? std::optional(question()) : std::nullopt;
    }
};
