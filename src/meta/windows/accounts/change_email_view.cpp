#include "meta/windows/accounts/change_email_view.h"

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/account_texts.h"

void ChangeEmailView::OnAwake() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    const std::string present = accounts ? accounts->State.User.Email : "";
    EmailInputField->SetText(present);
    EmailInputField->GetObject().SetActive(!present.empty());
}

void ChangeEmailView::ClickSendVerificationCodeBtn() {
    Scope& app = GetScope().Need<App>();
    const std::string address = NewEmailInputField->Text();
    if (address.empty() || address != app.Need<AccountStateManager>().State.User.Email) {
        app.Get<AccountSdkController>().SendEmailCode(address);
    } else {
        app.Get<Accounts::CommonUiUtil>().Toast(
            app.Get<Accounts::Localization>().GetNetLocalization("cloudsave/email_already_in_use", "请修改不同的邮箱"));
    }
}

Task<> ChangeEmailView::ChangeEmail() {
    const AccountOutcome outcome = co_await GetScope().Need<App>().Get<AccountSdkController>().EmailChangeAccount(
        NewEmailInputField->Text(), PasswordInputField->Text(), VerificationCodeInputField->Text());
    if (outcome.ok) Close();
    LogInfo("ClickChangeEmailBtn {}", outcome.ToString());
}

void ChangeEmailView::ClickExitBtn() {
    Close();
    GetScope().Need<AccountScreens>().ClickDataBtn();
}
