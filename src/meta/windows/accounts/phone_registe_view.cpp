/*
 * Leads through registration in two panels: number and code, then password. SendSms and ConfirmSms
 * work on the typed fields, and a confirmed pair is stored for Register, which no longer reads
 * those fields. SetStep switches the panels and also handles leaving, which always returns to the
 * login window. A failed request changes neither panel nor progress text, so the player can repeat
 * it.
 */
#include "meta/windows/accounts/phone_registe_view.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/platform/kit/config/sdk_config_manager.h"

void PhoneRegisteView::OnAwake() {
    Scope& app = GetScope().Need<App>();
    // Takes the suggestion out of the facade, so it fills in one window and does not reappear in
    // the next.
    phone->SetText(std::exchange(app.Need<AccountSdkUIFacade>().suggestedPhone, ""));

    const bool isStrict = app.Get<SdkConfigManager>().gameConfig().Distro.AdditionalRules.UseComplexPasswordCheck;
    passwordRule->SetTerm(isStrict ? "account/password_special_invalid" : "account/password_len_invalid");
    SetStep(TwoStep::VerifyCellPhone);
}

// Exactly one panel is shown, except for CloseStep, which returns before the panels are touched.
// SetPassword gives progress text 3, VerifyCellPhone text 1; text 2 is set by SendSms, because
// number and code share a panel.
void PhoneRegisteView::SetStep(TwoStep step) {
    if (step == TwoStep::CloseStep) {
        Close();
        return GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::OpenLoginView>("");
    }
    const bool isProven = step == TwoStep::SetPassword;
    numberStep->SetActive(!isProven);
    passwordStep->SetActive(isProven);
    progress->SetTerm(isProven ? "cloudsave/input_phone_sms_password_step3"
                               : "cloudsave/input_phone_sms_password_step1");
}

Task<> PhoneRegisteView::SendSms() {
    if (GetScope().Need<AccountSdkUIFacade>().IsRegistrationOff() || !consent->IsGiven()) co_return;
    const AccountOutcome outcome = co_await Flows().SendSmsCode(phone->Text());
    // Only the text moves on; the number stays editable, so a code can be requested for another
    // one.
    if (outcome.ok) progress->SetTerm("cloudsave/input_phone_sms_password_step2");
    LogInfo("ClickTwoStep1SendSmsBtn result is {}", outcome.ToString());
}

// Checks the code. Copies the fields, because the player may type on while the server answers.
Task<> PhoneRegisteView::ConfirmSms() {
    if (!consent->IsGiven()) co_return;
    const std::string number = phone->Text(), sms = code->Text();
    const AccountOutcome outcome = co_await Flows().VerifySmsCode(number, sms);
    LogInfo("ClickThreeStep2ConfirmSmsBtn result is {}", outcome.ToString());
    if (!outcome.ok) co_return;
    // Stored only after success. If the number field changes later, Register still sends the
    // number that belongs to the accepted code.
    _verifiedPhone = number;
    _verifiedCode = sms;
    SetStep(TwoStep::SetPassword);
}

Task<> PhoneRegisteView::Register() {
    // A copy that lives through the wait, so the account announced below is the one that was
    // registered.
    const std::string number = _verifiedPhone;
    const AccountOutcome outcome =
        co_await Flows().PhoneRegiste(number, _verifiedCode, password->Text(), again->Text());
    LogInfo("ClickTwoStep2SetPasswordBtn result is {}", outcome.ToString());
    if (!outcome.ok) co_return;
    // Announced before SetStep closes this window and opens the login with an empty account.
    GetScope().Need<EventBus>().Dispatch<NewUIEventEnum::AddUseAccount>(number);
    SetStep(TwoStep::CloseStep);
}

AccountSdkController& PhoneRegisteView::Flows() const { return GetScope().Need<App>().Get<AccountSdkController>(); }
