/*
 * Keeps the guide's state in two places: the next map in the account's remote values, and the
 * server of the first finish in the preferences. SkipKnownGuide compares the two to spare a player
 * the guide on another server.
 */
#include "online/player/known_guide.h"

#include "online/player/calls/user_remote_data_utils.h"
#include "online/services/service_settings.h"

using RemoteKey = UserRemoteDataUtils::Key;

namespace {

// Stores the server where the player first finished the guide.
constexpr std::string_view FinishedAtKey = "GUIDE_FINISHED_AT";

}  // namespace

int NextGuideMap(const UserRemoteDataUtils& remote) {
    const int next = remote.GetInt(RemoteKey::CURRENT_GUIDE_LEVEL);
    // Each value outside 0 to 2 counts as done, so both -1 and 3 give GuideDone.
    return next >= 0 && next < GuideMapCount ? next : GuideDone;
}

void RememberFinishedGuide(Scope& account) {
    auto& preferences = account.Need<Preferences>();
    if (!preferences.HasKey(FinishedAtKey))
        preferences.SetString(FinishedAtKey, account.Need<ServiceSettings>().serverId);
}

void SkipKnownGuide(Scope& account) {
    constexpr int NeverSet = -2, PagesThatTheGuideOpens = 3, LastHint = 86;
    auto& remote = account.Need<UserRemoteDataUtils>();
    const std::string& server = account.Need<ServiceSettings>().serverId;
    // Without a stored finish this falls back to the current server, so the comparison below fails
    // and nothing is skipped.
    const std::string finishedAt = account.Need<Preferences>().GetString(FinishedAtKey, server);
    // NeverSet differs from GuideDone and from each map number, so it can only mean that no
    // progress is stored.
    if (finishedAt != server && remote.GetInt(RemoteKey::CURRENT_GUIDE_LEVEL, NeverSet) == NeverSet) {
        remote.SetInt(RemoteKey::CURRENT_GUIDE_LEVEL, GuideDone);
        remote.SetInt(RemoteKey::KNOWS_THE_GAME, 1);
        for (int page = 0; page < PagesThatTheGuideOpens; ++page) remote.SetDicInt(RemoteKey::FUNCTION_UNLOCK, page, 1);
        for (int hint = 0; hint <= LastHint; ++hint)
            remote.SetDicInt(RemoteKey::ALL_GAME_GUIDE_FINISHING_STATUS, hint, 1);
    }
    if (NextGuideMap(remote) == GuideDone) RememberFinishedGuide(account);
}
