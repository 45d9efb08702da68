#pragma once

#include <string_view>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/kit/consent_toggle.h"
#include "view/ui/framework/screens/eui_base_view.h"

class AccountSdkController;

// The shared part of both login windows, which close as soon as a player is signed in.
class PasswordLoginView : public EUIBaseView {
public:
    Ref<InputField> account, password;
    Ref<ConsentToggle> consent;
    Ref<Object> GotoChangePasswordBtn;

    void SetAccount(std::string_view text) { account->SetText(text); }

    void ClickLoginBtn() { Login(); }
    void ClickGotoChangePasswordBtn();
    virtual void ClickExitBtn() = 0;

    RECORD_OF_BASE(PasswordLoginView, EUIBaseView, account, password, consent, GotoChangePasswordBtn)
    HANDLERS(PasswordLoginView, ClickLoginBtn, ClickGotoChangePasswordBtn, ClickExitBtn)

protected:
    void OnAwake() override;
    void OfferToClose();  // Hides the close button if players must sign in.
    AccountSdkController& Flows() const;

private:
    void SignInAsBefore();
    Task<> Login();
};
