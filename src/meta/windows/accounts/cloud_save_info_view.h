#pragma once

#include "meta/windows/accounts/account_term.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Tells what the account is for, and where the game is kept.
class CloudSaveInfoView : public EUIBaseView {
public:
    Ref<AccountTerm> DetailText;
    Ref<Object> CloudSaveInfoBtn;  // Only where nobody signs in with a password.

    void ClickCloudSaveInfoBtn();  // More about it, in the browser.

    RECORD_OF_BASE(CloudSaveInfoView, EUIBaseView, DetailText, CloudSaveInfoBtn)
    HANDLERS(CloudSaveInfoView, ClickCloudSaveInfoBtn)

private:
    void OnAwake() override;
};
