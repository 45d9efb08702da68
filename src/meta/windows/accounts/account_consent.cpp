#include "meta/windows/accounts/account_consent.h"

#include "engine/app/app.h"
#include "engine/object/object.h"
#include "online/accounts/session/sdk_events.h"
#include "online/platform/kit/config/sdk_config_manager.h"

void AccountConsent::Created() {
    const DistroInfo& distribution = GetScope().Need<App>().Get<SdkConfigManager>().gameConfig().Distro;
    GetObject().SetActive(distribution.ShowPrivacyPolicy != PrivacyPolicyKind::None);
}

void AccountConsent::ShowPrivacyPolicy() { GetScope().Need<App>().Get<SdkEvents>().ShowPrivacyPolicy(); }
