#pragma once

#include "engine/ui/core/image.h"
#include "meta/windows/accounts/password_login_view.h"

// Signs in by phone number. Some distributions also accept an e-mail address.
class AccountLoginView : public PasswordLoginView {
public:
    Ref<Image> icon;  // Shows what kind of account the field takes.

    void ClickExitBtn() override;
    void ClickGotoPhoneRegisteViewBtn();

    RECORD_OF_BASE(AccountLoginView, PasswordLoginView, icon)
    HANDLERS(AccountLoginView, ClickGotoPhoneRegisteViewBtn)

private:
    void OnAwake() override;
};
