/*
 * Holds the account's level and the score within it, and tells listeners when they are set or
 * changed. A fetch replaces the whole record, while OnLevelChanged patches the one already there.
 * TakeGainedScore compares the record with the level and score last stored in the remote data,
 * then stores the current ones as the next starting point.
 */
#include "online/player/assets/account_level.h"

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/backend/user_level_client.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

struct RoleLogin {
    int character_level = 0;
    RECORD(RoleLogin, character_level)
};

struct RoleLevelUp {
    int level = 0;  // Counts from 1.
    RECORD(RoleLevelUp, level)
};

}  // namespace

AccountLevel::AccountLevel(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _events(account.Get<GameClientEvent>()),
      _analytics(account.Need<Analytics>()) {
    _calls.KeepFresh([this] { return FetchLevelInfo(); });
}

void AccountLevel::SetLevelInfo(UserLevelInfoReply levelInfo) {
    _levelInfo = levelInfo;
    _analytics.Track("role_login", RoleLogin{levelInfo.Level});
    _events.OnUserLevelInfoChanged.Raise();
}

Task<bool> AccountLevel::FetchLevelInfo() {
    const auto fetched = co_await _calls.Fetch(Hints::Hidden, &UserLevelClient::GetUserLevelInfoAsync);
    if (fetched.Succeeded()) SetLevelInfo(fetched.reply);
    co_return fetched.Succeeded();
}

void AccountLevel::OnLevelChanged(int level, int levelScore) {
    // A change that arrives before the first record is dropped, as there is nothing to patch.
    // Equal values raise no event.
    if (!_levelInfo || (_levelInfo->Level == level && _levelInfo->LevelScore == levelScore)) return;
    _levelInfo->Level = level;
    _levelInfo->LevelScore = levelScore;
    _events.OnUserLevelInfoChanged.Raise();
}

int AccountLevel::TakeGainedScore() {
    using Key = UserRemoteDataUtils::Key;
    if (!_levelInfo) return 0;
    auto& remote = _account.Need<UserRemoteDataUtils>();
    const int level = _levelInfo->Level, score = _levelInfo->LevelScore;
    // Without a stored value the current one is the default, so the first call reports no gain.
    const int lastLevel = remote.GetInt(Key::LAST_USER_LEVEL, level);
    int gained = score - remote.GetInt(Key::LAST_USER_LEVEL_SCORE, score);
    // The score starts again at each level, so the level_score of each newly reached level is
    // added. From level 3 with 80 to level 5 with 10, where rows 4 and 5 have 100 and 120, the
    // gain is 10 - 80 + 100 + 120 = 150.
    for (const UserLevelConfig& row : _tables.Get<UserLevelConfig>().Rows())
        gained += row.level > lastLevel && row.level <= level ? row.level_score : 0;
    if (level != lastLevel) {
        _analytics.SetSuperProperty("user_level", level);
        _analytics.Track("role_level_up", RoleLevelUp{level + 1});
    }
    remote.SetInt(Key::LAST_USER_LEVEL, level);
    remote.SetInt(Key::LAST_USER_LEVEL_SCORE, score);
    // A score lower than the stored one gives 0, but it has still become the new starting point.
    return std::max(gained, 0);
}
