#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "online/backend/division_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
class Analytics;
struct DivisionClient;
struct GameClientEvent;

// Where the signed-in player stands in the season's ranking.
class UserDivision : public Owner {
public:
    explicit UserDivision(Scope& account);

    // Absent until it was fetched. A player without a record stands at the bottom of the first division.
    const std::optional<UserDivisionReply>& DivisionInfo() const { return _divisionInfo; }
    void SetDivisionInfo(UserDivisionReply divisionInfo);
    Task<bool> FetchDivisionInfo();

    const std::optional<UserRankReply>& RankInfo() const { return _rankInfo; }
    void SetRankInfo(UserRankReply rankInfo);

    Task<bool> FetchSeasonNumber();

    // The group sets the next two: how many are better than him, or -1 when he is not among them, and how many they
    // are.
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchDivisionGroup(int64_t playerId);
    int Rank = 0, TotalCountInRank = 0;

    // The best 50 players, and the best 50 of endless runs.
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchWorldTop50() const;
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> FetchEndlessTop50() const;

    int SeasonNumber = 0;

    // What has come of the last settlement. The backend tells it once, so it is kept until the player has seen it.
    Task<CallOutcome<CheckDivisionRewardResponse>> CheckDivisionReward();
    void OnDivisionRewardSeen() { _unseenReward.reset(); }

private:
    AccountCalls& _calls;
    ServerUtils& _server;  // For lists: they must not hold up what the player does.
    const DivisionClient& _client;
    GameClientEvent& _events;
    Analytics& _analytics;
    std::optional<UserDivisionReply> _divisionInfo;
    std::optional<UserRankReply> _rankInfo;
    std::optional<CheckDivisionRewardResponse> _unseenReward;
};
