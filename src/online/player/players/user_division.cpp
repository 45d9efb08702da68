#include "online/player/players/user_division.h"

#include <algorithm>

#include "online/backend/division_client.h"
#include "online/backend/game_client.h"
#include "online/backend/game_client_event.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/account_calls.h"

namespace {

struct DivisionProperty {
    int division_score = 0, division = 0, sub_division = 0;
    RECORD(DivisionProperty, division_score, division, sub_division)
};

}  // namespace

UserDivision::UserDivision(Scope& account)
    : _calls(account.Get<AccountCalls>()),
      _server(account.Need<ServerUtils>()),
      _client(account.Need<DivisionClient>()),
      _events(account.Get<GameClientEvent>()),
      _analytics(account.Need<Analytics>()) {}

void UserDivision::SetDivisionInfo(UserDivisionReply divisionInfo) {
    _divisionInfo = divisionInfo;
    _events.OnUserDivisionInfoChanged.Raise();
    const DivisionProperty property{divisionInfo.DivisionScore, divisionInfo.Division, divisionInfo.SubDivision};
    _analytics.SetUserProperty("division", property);
}

Task<bool> UserDivision::FetchDivisionInfo() {
    const auto fetched = co_await _calls.Fetch(Hints::Hidden, &DivisionClient::GetUserDivisionInfoAsync);
    if (fetched.Succeeded()) SetDivisionInfo(fetched.reply);
    if (fetched.error == ErrorKind::NO_USER_RECORDS) SetDivisionInfo({.Division = 1});
    co_return fetched.Succeeded() || fetched.error == ErrorKind::NO_USER_RECORDS;
}

void UserDivision::SetRankInfo(UserRankReply rankInfo) {
    _rankInfo = std::move(rankInfo);
    _events.OnUserRankInfoChanged.Raise();
}

Task<bool> UserDivision::FetchSeasonNumber() {
    const auto fetched = co_await _calls.Fetch(Hints::Hidden, &GameClient::GetSeasonNumberAsync);
    if (fetched.Succeeded()) SeasonNumber = fetched.reply;
    co_return fetched.Succeeded();
}

Task<CallOutcome<GetUserDivisionGroupInfoResponse>> UserDivision::FetchDivisionGroup(int64_t playerId) {
    const auto fetched = co_await _server.ToCommonObservable(_client.GetUserDivisionGroupAsync(), Hints::Hidden);
    if (fetched.Succeeded()) {
        const std::vector<UserRankResponseUnit>& group = fetched.reply.UserList;
        const auto own = std::ranges::find_if(
            group, [&](const UserRankResponseUnit& one) { return one.UserInfo && one.UserInfo->PlayerId == playerId; });
        const auto isBetter = [&](const UserRankResponseUnit& one) { return one.HighestScore > own->HighestScore; };
        Rank = own == group.end() ? -1 : int(std::ranges::count_if(group, isBetter));
        TotalCountInRank = int(group.size());
    }
    co_return fetched;
}

Task<CallOutcome<GetUserDivisionGroupInfoResponse>> UserDivision::FetchWorldTop50() const {
    return _server.ToCommonObservable(_client.GetTotalRankTop50Async(), Hints::Hidden);
}

Task<CallOutcome<GetUserDivisionGroupInfoResponse>> UserDivision::FetchEndlessTop50() const {
    return _server.ToCommonObservable(_client.GetEndlessRankTop50Async(), Hints::Hidden);
}

Task<CallOutcome<CheckDivisionRewardResponse>> UserDivision::CheckDivisionReward() {
    const auto checked = co_await _calls.Fetch(Hints::Hidden, &DivisionClient::CheckDivisionRewardAsync);
    if (checked.Succeeded() && checked.reply.NotifyDivisionChange) _unseenReward = checked.reply;
    if (!_unseenReward) co_return checked;
    co_return CallOutcome<CheckDivisionRewardResponse>{*_unseenReward};
}
