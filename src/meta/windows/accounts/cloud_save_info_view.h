#pragma once

#include "meta/windows/accounts/account_term.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Explains how the player signs in, and what is kept on the server and on the device.
class CloudSaveInfoView : public EUIBaseView {
public:
    Ref<AccountTerm> DetailText;
    Ref<Object> CloudSaveInfoBtn;  // Only shown if players can't sign in by password.

    void ClickCloudSaveInfoBtn();  // Opens an explanation in the browser.

    RECORD_OF_BASE(CloudSaveInfoView, EUIBaseView, DetailText, CloudSaveInfoBtn)
    HANDLERS(CloudSaveInfoView, ClickCloudSaveInfoBtn)

private:
    void OnAwake() override;
};
