#include "meta/windows/accounts/account_change_password_view.h"

#include "engine/app/app.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/platform/kit/regex_util.h"

void AccountChangePasswordView::OnAwake() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    _takesPhone = accounts && accounts->AcceptLoginType(UniversalSdkType::Phone);
    accountHint->SetTerm(_takesPhone ? "cloudsave/cell_number_or_email" : "cloudsave/email");
    AccountInputField->SetText(GetScope().Need<AccountSdkUIFacade>().typedAccount);
    AccountInputField->interactable = !accounts || !accounts->HasLoggedIn();
    AccountValueChange();
}

void AccountChangePasswordView::AccountValueChange() {
    SendSmsContent->SetActive(_takesPhone && RegexUtil::IsPhoneNumber(AccountInputField->Text()));
}

void AccountChangePasswordView::ClickSendSmsBtn() {
    GetScope().Need<App>().Get<AccountSdkController>().SendSmsCode(AccountInputField->Text());
}

Task<> AccountChangePasswordView::ResetPassword() {
    const std::string account = AccountInputField->Text();
    const AccountOutcome outcome = co_await GetScope().Need<App>().Get<AccountSdkController>().CommonChangePassword(
        account, PasswordInputField->Text(), ConfirmPasswordInputField->Text(), SendSmsInputField->Text());
    if (outcome.ok) Leave(account);
}

void AccountChangePasswordView::Leave(const std::string& account) {
    Close();
    if (GetScope().Need<AccountStateManager>().HasLoggedIn()) return GetScope().Need<AccountScreens>().ClickDataBtn();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenLoginView>(account);
}
