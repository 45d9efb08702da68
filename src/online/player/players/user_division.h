#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "online/backend/division_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
class Analytics;
struct DivisionClient;
struct GameClientEvent;

// The signed-in player's division, and his place in the current ranking.
class UserDivision : public Owner {
public:
    explicit UserDivision(Scope& account);

    // Nullopt until it is fetched. A player without a record starts at the bottom of the first division.
    const std::optional<UserDivisionReply>& DivisionInfo() const { return _divisionInfo; }
    void SetDivisionInfo(UserDivisionReply divisionInfo);
    Task<bool> FetchDivisionInfo();

    const std::optional<UserRankReply>& RankInfo() const { return _rankInfo; }
    void SetRankInfo(UserRankReply rankInfo);

    Task<bool> FetchSeasonNumber();

    // Also sets Rank and TotalCountInRank.
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchDivisionGroup(int64_t playerId);
    int Rank = 0, TotalCountInRank = 0;  // The best rank is 0. Rank is -1 if the player is not in the group.

    // The 50 best players of the current ranking period, in matches and in endless runs.
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchWorldTop50() const;
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchEndlessTop50() const;

    int SeasonNumber = 0;

    // Returns the result of the last ranking period until OnDivisionRewardSeen is called.
    Task<CallOutcome<CheckDivisionRewardResponse>> CheckDivisionReward();
    void OnDivisionRewardSeen() { _unseenReward.reset(); }

private:
    AccountCalls& _calls;
    ServerUtils& _server;  // Fetches the rankings at once, without waiting for `_calls`.
    const DivisionClient& _client;
    GameClientEvent& _events;
    Analytics& _analytics;
    std::optional<UserDivisionReply> _divisionInfo;
    std::optional<UserRankReply> _rankInfo;
    std::optional<CheckDivisionRewardResponse> _unseenReward;
};
