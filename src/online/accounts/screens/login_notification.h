#pragma once

#include <optional>
#include <string>

#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_state_manager.h"

struct AccountOutcome {
    bool ok = false;
    std::string message;

    bool operator==(const AccountOutcome&) const = default;
    std::string ToString() const { return (ok ? "(True, " : "(False, ") + message + ")"; }
};

// Tells the player how his login went, and offers to keep an account that is being deleted.
class LoginNotification : public Owner {
public:
    explicit LoginNotification(Scope& app);

    // `account` is what the player typed, if anything.
    AccountOutcome ShowUINotification(const LoginGenericResult& result, const std::optional<std::string>& account = {});

    // Tells the player why his session has ended, although he did not sign out.
    void TellSignOut(const LoginFailure& reason);

    // Shows "Could not sign in: why" as a toast, and returns that text.
    std::string ShowLoginError(const std::string& why);

private:
    void ShowNotice(std::string_view titleKey, std::string content);
    std::string ReasonOfBan(const LoginFailure& failure) const;
    void OfferReactivation(std::string token);
    Task<> RevokeDeactivatingAccount(std::string token);

    const AccountStateManager& _state;
    const Accounts::Localization& _texts;
    Accounts::CommonUiUtil& _ui;
    CloudSaveUiUtil& _screens;
    LogHelper& _log;
};
