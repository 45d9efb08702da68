#include "online/player/assets/account_level.h"

#include "online/backend/game_client_event.h"
#include "online/backend/user_level_client.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/account_calls.h"

namespace {

struct RoleLogin {
    int character_level = 0;
    RECORD(RoleLogin, character_level)
};

}  // namespace

AccountLevel::AccountLevel(Scope& account)
    : _calls(account.Get<AccountCalls>()),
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
    if (!_levelInfo || (_levelInfo->Level == level && _levelInfo->LevelScore == levelScore)) return;
    _levelInfo->Level = level;
    _levelInfo->LevelScore = levelScore;
    _events.OnUserLevelInfoChanged.Raise();
}
