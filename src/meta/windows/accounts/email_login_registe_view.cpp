#include "meta/windows/accounts/email_login_registe_view.h"

#include <utility>

#include "engine/base/log.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/password/account_sdk_controller.h"

void EmailLoginRegisteView::OnAwake() {
    PasswordLoginView::OnAwake();
    ExplainText->SetActive(false);
    InfoBtn->onLongTouch.Listen(*this, [this](bool isHeld) { ExplainText->SetActive(isHeld); });
    ClickLoginViewBtn2();
}

void EmailLoginRegisteView::ClickLoginViewBtn2() {
    RegisteView->SetActive(false);
    LoginView->SetActive(true);
    OfferToClose();
    TitleText->SetTerm("cloudsave/login");
}

// Opens the registration form. Fills in the account that the facade suggests, but only once.
void EmailLoginRegisteView::ClickRegisteViewBtn1() {
    auto& facade = GetScope().Need<AccountSdkUIFacade>();
    if (facade.IsRegistrationOff()) return;
    RegisteView->SetActive(true);
    LoginView->SetActive(false);
    close->GetObject().SetActive(true);  // Leads back to the login.
    if (!facade.suggestedAccount.empty()) newEmail->SetText(std::exchange(facade.suggestedAccount, ""));
    TitleText->SetTerm("cloudsave/registe");
}

void EmailLoginRegisteView::ClickExitBtn() {
    if (!LoginView->IsActiveItself()) return ClickLoginViewBtn2();
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::CloseCloudSaveView>();
}

// Registers the typed address. Copies it, because the player may type on while the server answers.
Task<> EmailLoginRegisteView::Register() {
    if (GetScope().Need<AccountSdkUIFacade>().IsRegistrationOff() || !registeConsent->IsGiven()) co_return;
    const std::string email = newEmail->Text();
    const AccountOutcome outcome = co_await Flows().EmailRegiste(email, "", newPassword->Text(), again->Text());
    LogInfo("ClickRegisteBtn result is {}", outcome.ToString());
    if (!outcome.ok) co_return;
    for (const Ref<InputField>& field : {password, newPassword, again}) field->SetText("");
    ClickLoginViewBtn2();
    SetAccount(email);
}
