#pragma once

#include <string>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/accounts/account_term.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Sets a new password. A phone number is confirmed by a code, an e-mail address by a link.
class AccountChangePasswordView : public EUIBaseView {
public:
    Ref<InputField> AccountInputField;  // Read-only while a player is signed in.
    Ref<AccountTerm> accountHint;
    Ref<Object> SendSmsContent;  // Only for a phone number.
    Ref<InputField> SendSmsInputField, PasswordInputField, ConfirmPasswordInputField;

    void AccountValueChange();
    void ClickSendSmsBtn();
    void ClickConfirmChangePasswordBtn() { ResetPassword(); }
    void ClickExitBtn() { Leave(""); }

    RECORD_OF_BASE(AccountChangePasswordView, EUIBaseView, AccountInputField, accountHint, SendSmsContent,
                   SendSmsInputField, PasswordInputField, ConfirmPasswordInputField)
    HANDLERS(AccountChangePasswordView, AccountValueChange, ClickSendSmsBtn, ClickConfirmChangePasswordBtn,
             ClickExitBtn)

private:
    void OnAwake() override;
    Task<> ResetPassword();
    void Leave(const std::string& account);

    bool _takesPhone = false;
};
