/*
 * Picks the explanation by whether OAuth is the only way to sign in, and opens the web page that
 * the button leads to.
 */
#include "meta/windows/accounts/cloud_save_info_view.h"

#include "engine/app/app.h"
#include "engine/device/device.h"
#include "online/accounts/screens/account_pages.h"
#include "online/accounts/session/account_state_manager.h"

void CloudSaveInfoView::OnAwake() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    // Without an AccountStateManager this is false, so the general text appears and the button
    // stays hidden.
    const bool byChannel = accounts && accounts->OnlyLoginByOAuth();
    CloudSaveInfoBtn->SetActive(byChannel);
    DetailText->SetTerm(byChannel ? "cloudsave/pandrel_channel_account_info" : "cloudsave/pandrel_account_info");
}

void CloudSaveInfoView::ClickCloudSaveInfoBtn() {
    Scope& app = GetScope().Need<App>();
    app.Need<Device>().OpenLink(app.Get<AccountPages>().CloudSaveWebUrl());
}
