/*
 * Signs a player in by account and password, either from the typed fields or from a remembered
 * login. On awaking it first listens for the login result and fills in the account, and only then
 * tries the remembered login, so a result from any source finds the window ready to close. Derived
 * windows run this OnAwake before their own setup.
 */
#include "meta/windows/accounts/password_login_view.h"

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/session/account_state_manager.h"

void PasswordLoginView::OnAwake() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    // Without an account manager the window keeps its initial look, and no login is tried.
    if (!accounts) return;
    OfferToClose();
    // Any other kind of Editable hides the button.
    GotoChangePasswordBtn->SetActive(accounts->Config.Distro.Profiles.Password.Editable == EditableKind::Always);
    accounts->Events.LoginResultAction.Listen(*this, [this](const AccountGenericResult& result) {
        if (result.IsOk()) Close();
    });
    const std::string& typed = GetScope().Need<AccountSdkUIFacade>().typedAccount;
    if (!typed.empty()) SetAccount(typed);
    // A player who is already logged in is not signed in again just because the window opened.
    if (!accounts->HasLoggedIn()) SignInAsBefore();
}

void PasswordLoginView::OfferToClose() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    close->GetObject().SetActive(!accounts || accounts->State.View.Closable);
}

// Signs in with the remembered account if its password was kept, too.
void PasswordLoginView::SignInAsBefore() {
    // Both parts are needed: an account without a password leaves the player to type it. The
    // outcome is not awaited here.
    const SdkCache& remembered = GetScope().Need<App>().Get<PasswordAuthService>().RememberedLogin;
    if (!remembered.LastLoginSuccessAccount().empty() && !remembered.LastLoginSuccessPassword().empty())
        Flows().DefaultLogin();
}

// Stops before any request if consent is missing; IsGiven then draws attention to the toggle
// itself. A failed login leaves the window open with its fields unchanged.
Task<> PasswordLoginView::Login() {
    if (!consent->IsGiven()) co_return;
    const AccountOutcome outcome = co_await Flows().EmailOrPhoneLogin(account->Text(), password->Text());
    LogInfo("Login result is {}", outcome.ToString());
    if (outcome.ok) Close();
}

void PasswordLoginView::ClickGotoChangePasswordBtn() {
    // Copied before Close, so that the text does not depend on the field of a closed window.
    const std::string typed = account->Text();
    Close();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenChangeAccountPasswordView>(typed);
}

AccountSdkController& PasswordLoginView::Flows() const { return GetScope().Need<App>().Get<AccountSdkController>(); }
