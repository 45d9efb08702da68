#include "view/ui/widgets/layout/game_version_display.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "engine/ui/text/label.h"
#include "online/platform/kit/common_agent.h"

std::string GameVersionDisplay::GetVersion() const {
    const CurrentBundleVersion& bundle = GetScope().Need<App>().Get<CommonAgent>().currentBundleVersion();
    return fmt::format("{}.{}", bundle.version, bundle.bundleVersionCode);
}

void GameVersionDisplay::OnLoginSucceed(int64_t playerId) {
    VersionText->SetText(fmt::format("{} uid:{}", GetVersion(), playerId));
}

void GameVersionDisplay::OnLogout(bool success) {
    if (success) VersionText->SetText(GetVersion());
}

void GameVersionDisplay::Created() {
    GetObject().SetParent(GetScope().Need<Scenes>().KeptRoot());
    VersionText->SetText(GetVersion());
}
