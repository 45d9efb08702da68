#pragma once

#include "meta/windows/accounts/account_term.h"
#include "meta/windows/accounts/password_login_view.h"
#include "meta/windows/kit/long_touch.h"

// The window for signing in with an e-mail address, and for registering one. The login is shown first.
class EmailLoginRegisteView : public PasswordLoginView {
public:
    Ref<AccountTerm> TitleText;
    Ref<Object> LoginView, RegisteView;  // Only one of them is shown.
    Ref<InputField> newEmail, newPassword, again;
    Ref<LongTouch> InfoBtn;  // Shows ExplainText.
    Ref<Object> ExplainText;
    Ref<ConsentToggle> registeConsent;

    void ClickExitBtn() override;  // Returns from the registration to the login, or closes the login.
    void ClickLoginViewBtn2();
    void ClickRegisteViewBtn1();
    void ClickRegisteBtn() { Register(); }

    RECORD_OF_BASE(EmailLoginRegisteView, PasswordLoginView, TitleText, LoginView, RegisteView, newEmail, newPassword,
                   again, InfoBtn, ExplainText, registeConsent)
    HANDLERS(EmailLoginRegisteView, ClickRegisteViewBtn1, ClickRegisteBtn)

private:
    void OnAwake() override;
    Task<> Register();
};
