#pragma once

#include <string>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_term.h"
#include "meta/windows/kit/consent_toggle.h"
#include "view/ui/framework/screens/eui_base_view.h"

class AccountSdkController;

// Registers a phone number. The player first enters the code that was sent to the number, then chooses a password.
class PhoneRegisteView : public EUIBaseView {
public:
    enum class TwoStep { CloseStep, VerifyCellPhone, SetPassword };
    void SetStep(TwoStep step);

    Ref<AccountTerm> progress, passwordRule;
    Ref<Object> numberStep, passwordStep;
    Ref<InputField> phone, code, password, again;
    Ref<ConsentToggle> consent;

    void ClickReturnBtn() { SetStep(TwoStep::CloseStep); }
    void ClickTwoStep1SendSmsBtn() { SendSms(); }
    void ClickTwoStep1ConfirmSmsBtn() { ConfirmSms(); }
    void ClickTwoStep2SetPasswordBtn() { Register(); }

    RECORD_OF_BASE(PhoneRegisteView, EUIBaseView, progress, passwordRule, numberStep, passwordStep, phone, code,
                   password, again, consent)
    HANDLERS(PhoneRegisteView, ClickReturnBtn, ClickTwoStep1SendSmsBtn, ClickTwoStep1ConfirmSmsBtn,
             ClickTwoStep2SetPasswordBtn)

private:
    void OnAwake() override;
    AccountSdkController& Flows() const;

    Task<> SendSms();
    Task<> ConfirmSms();
    Task<> Register();

    std::string _verifiedPhone, _verifiedCode;  // The pair that the server has accepted.
};
