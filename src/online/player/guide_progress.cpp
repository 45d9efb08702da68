#include "online/player/guide_progress.h"

#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"

int GuideProgress(Scope& scope) {
    Scope& player = PlayerScope(scope);
    if (!player.Find<PlayerAccount>()) return GuideDone;
    const int next = player.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::CURRENT_GUIDE_LEVEL);
    return next >= 0 && next < GuideMapCount ? next : GuideDone;
}

void SetGuideProgress(Scope& scope, int guideMap) {
    if (GuideProgress(scope) != GuideDone)
        PlayerScope(scope).Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::CURRENT_GUIDE_LEVEL, guideMap);
}
