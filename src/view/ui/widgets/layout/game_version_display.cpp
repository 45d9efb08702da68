/*
 * Writes the version, and the player's id if an account is logged in, into a label. On creation
 * the object moves under the root that is kept between scenes and starts listening for login
 * results and ended accounts. Both events lead to the same refresh, which reads the account state
 * anew.
 */
#include "view/ui/widgets/layout/game_version_display.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "engine/ui/text/label.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/platform/kit/common_agent.h"

std::string GameVersionDisplay::GetVersion() const {
    const CurrentBundleVersion& bundle = GetScope().Need<App>().Get<CommonAgent>().currentBundleVersion();
    return fmt::format("{}.{}", bundle.version, bundle.bundleVersionCode);
}

void GameVersionDisplay::Created() {
    GetObject().SetParent(GetScope().Need<Scenes>().KeptRoot());
    auto& events = GetScope().Need<App>().Get<SdkEvents>();
    // The result is ignored, because Refresh asks the account manager whether the login holds.
    events.LoginResultAction.Listen(*this, [this](const AccountGenericResult&) { Refresh(); });
    events.AccountEnded.Listen(*this, [this] { Refresh(); });
    Refresh();
}

void GameVersionDisplay::Refresh() {
    const auto* accounts = GetScope().Find<AccountStateManager>();
    if (!accounts || !accounts->HasLoggedIn()) return VersionText->SetText(GetVersion());
    VersionText->SetText(fmt::format("{} uid:{}", GetVersion(), accounts->State.User.PlayerId));
}
