#pragma once

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Changes the account's e-mail address. A code is sent to the new address.
class ChangeEmailView : public EUIBaseView {
public:
    Ref<InputField> EmailInputField;  // The current address. Hidden if there is none.
    Ref<InputField> NewEmailInputField, PasswordInputField, VerificationCodeInputField;

    void ClickSendVerificationCodeBtn();
    void ClickChangeEmailBtn() { ChangeEmail(); }
    void ClickExitBtn();

    RECORD_OF_BASE(ChangeEmailView, EUIBaseView, EmailInputField, NewEmailInputField, PasswordInputField,
                   VerificationCodeInputField)
    HANDLERS(ChangeEmailView, ClickSendVerificationCodeBtn, ClickChangeEmailBtn, ClickExitBtn)

private:
    void OnAwake() override;
    Task<> ChangeEmail();
};
