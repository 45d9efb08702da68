/*
 * Reads and writes the guide's progress in the remote values of the player to whom a scope
 * belongs; without an account the guide counts as done, so nothing is written either.
 */
#include "online/player/guide_progress.h"

#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"

int GuideProgress(Scope& scope) {
    Scope& player = PlayerScope(scope);
    return player.Find<PlayerAccount>() ? NextGuideMap(player.Need<UserRemoteDataUtils>()) : GuideDone;
}

void SetGuideProgress(Scope& scope, int guideMap) {
    if (GuideProgress(scope) == GuideDone) return;
    Scope& player = PlayerScope(scope);
    player.Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::CURRENT_GUIDE_LEVEL, guideMap);
    if (guideMap == GuideDone) RememberFinishedGuide(player);
}
