#include "online/player/players/player_profile.h"

#include <utility>

#include "online/backend/game_client_event.h"
#include "online/backend/user_info_client.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/account_calls.h"

PlayerProfile::PlayerProfile(Scope& account)
    : _account(account),
      _server(account.Need<ServerUtils>()),
      _calls(account.Get<AccountCalls>()),
      _events(account.Get<GameClientEvent>()),
      _analytics(account.Need<Analytics>()) {
    _calls.KeepFresh([this] { return Refresh(); });
}

void PlayerProfile::SetUser(UserInfo user) {
    _user = std::move(user);
    _events.OnUserInfoChanged.Raise();
}

Task<ErrorKind> PlayerProfile::FetchUserInfo() {
    const CallOutcome<UserInfo> fetched = co_await _calls.Fetch(Hints::Hidden, &UserInfoClient::FetchUserInfoAsync);
    if (fetched.Succeeded()) SetUser(fetched.reply);
    co_return fetched.error;
}

Task<bool> PlayerProfile::Refresh() { co_return co_await FetchUserInfo() == ErrorKind::SUCCESS; }

// Creates the player's profile, or fetches it if an earlier call has created it.
Task<ErrorKind> PlayerProfile::AddUserInfo(std::string name) {
    const AddUserInfoArg profile{std::move(name), FirstSignature};
    const CallOutcome<UserInfo> added =
        co_await _calls.Change(Hints::Shown, &UserInfoClient::AddUserInfoAsync, profile);
    if (added.error == ErrorKind::DUPLICATE_RECORDS) co_return co_await FetchUserInfo();
    if (!added.Succeeded()) co_return added.error;
    SetUser(added.reply);
    _analytics.Track("create_role");
    co_return ErrorKind::SUCCESS;
}

Task<ErrorKind> PlayerProfile::ChangeUserName(std::string name) {
    const ChangeUserNameArg wanted{std::move(name)};
    co_return TakeBasicInfo(co_await _calls.Change(Hints::Shown, &UserInfoClient::ChangeUserNameAsync, wanted));
}

Task<ErrorKind> PlayerProfile::ChangeUserIcon(int iconIndex) {
    const ChangeUserIconArg wanted{iconIndex};
    co_return TakeBasicInfo(co_await _calls.Change(Hints::Shown, &UserInfoClient::ChangeUserIconAsync, wanted));
}

Task<CallOutcome<ChangeSignatureReply>> PlayerProfile::ChangeSignature(std::string signature) {
    const ChangeSignatureArg wanted{std::move(signature)};
    const auto changed = co_await _calls.Change(Hints::Shown, &UserInfoClient::ChangeSignatureAsync, wanted);
    if (changed.Succeeded() && _user) {
        _user->Signature = changed.reply.Signature;
        _events.OnUserInfoChanged.Raise();
    }
    co_return changed;
}

Task<CallOutcome<UserInfoOverall>> PlayerProfile::GetUserInfoOverallById(int64_t playerId) {
    const GetUserInfoArg player{playerId};
    // Bypasses `_calls`, where this request would delay the player's own calls.
    if (!_user || _user->PlayerId != playerId) {
        const auto& client = _account.Need<UserInfoClient>();
        co_return co_await _server.ToCommonObservable(client.GetUserInfoOverallByIdAsync(player), Hints::Shown);
    }
    const auto found = co_await _calls.Fetch(Hints::Shown, &UserInfoClient::GetUserInfoOverallByIdAsync, player);
    if (found.reply.UserInfo) SetUser(*found.reply.UserInfo);
    co_return found;
}

ErrorKind PlayerProfile::TakeBasicInfo(const CallOutcome<UserInfo>& changed) {
    if (changed.Succeeded()) SetUserBasicInfo(changed.reply);
    return changed.error;
}

// Keeps the match histories that were fetched earlier.
void PlayerProfile::SetUserBasicInfo(UserInfo newUserInfo) {
    if (_user) newUserInfo.Histories = std::move(_user->Histories);
    SetUser(std::move(newUserInfo));
}
