#pragma once

#include <string_view>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/kit/consent_toggle.h"
#include "view/ui/framework/screens/eui_base_view.h"

class AccountSdkController;

// What both login windows share: an account, its password, and where to go without one. They close as soon as somebody
// is signed in, and leave it to the flows to tell what went wrong.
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
    void OfferToClose();  // Unless players have to sign in.
    AccountSdkController& Flows() const;

private:
    void SignInAsBefore();
    Task<> Login();
};
