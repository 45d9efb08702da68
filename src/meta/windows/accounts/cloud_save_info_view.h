#pragma once

#include "meta/windows/accounts/account_term.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Explains what the account is for and where saves are stored.
class CloudSaveInfoView : public EUIBaseView {
public:
    Ref<AccountTerm> DetailText;
    Ref<Object> CloudSaveInfoBtn;  // Only shown if the distribution has no passwords.

    void ClickCloudSaveInfoBtn();  // Opens an explanation in the browser.

    RECORD_OF_BASE(CloudSaveInfoView, EUIBaseView, DetailText, CloudSaveInfoBtn)
    HANDLERS(CloudSaveInfoView, ClickCloudSaveInfoBtn)

private:
    void OnAwake() override;
};
