/*
 * Shows or hides its own object once, at creation, according to the distribution's VNLogo profile.
 */
#include "meta/windows/accounts/t3_logo.h"

#include "engine/app/app.h"
#include "engine/object/object.h"
#include "online/platform/kit/config/sdk_config_manager.h"

void T3Logo::Created() {
    GetObject().SetActive(GetScope().Need<App>().Get<SdkConfigManager>().gameConfig().Distro.Profiles.VNLogo.Required);
}
