#pragma once

#include "online/backend/profile_messages.h"

// Divisions and rankings. Divisions count from 1, subdivisions and places in a ranking from 0.

struct UserDivisionReply {
    int DivisionScore = 0;
    int Division = 0;
    int SubDivision = 0;
    RECORD(UserDivisionReply, DivisionScore, Division, SubDivision)
};

struct UserRank {
    int64_t PlayerId = 0;
    int Division = 0;
    int64_t GroupId = 0;       // Numbered from 0 in each division. The players of a group compete with each other.
    int64_t HighestScore = 0;  // The best of the period. Win and Timestamp belong to the match with this score.
    bool Win = false;
    int64_t Timestamp = 0;
    RECORD(UserRank, PlayerId, Division, GroupId, HighestScore, Win, Timestamp)
};

struct UserRankReply {
    std::optional<::UserRank> UserRank;
    RECORD(UserRankReply, UserRank)
};

struct UserRankResponseUnit {
    std::optional<::UserInfo> UserInfo;
    int64_t HighestScore = 0;
    int64_t Timestamp = 0;
    bool Win = false;
    RECORD(UserRankResponseUnit, UserInfo, HighestScore, Timestamp, Win)
};

struct GetUserDivisionGroupInfoResponse {
    std::vector<UserRankResponseUnit> UserList;  // The best first.
    RECORD(GetUserDivisionGroupInfoResponse, UserList)
};

struct CheckDivisionRewardResponse {
    bool HaveReward = false;
    bool NotifyDivisionChange = false;  // There is a ranking result that the player has not seen yet.
    int LastDivisionRank = -1;
    int LastEndlessRank = -1;
    std::optional<GeneralReward> RankReward, DivisionReward, EndlessReward;
    RECORD(CheckDivisionRewardResponse, HaveReward, NotifyDivisionChange, LastDivisionRank, LastEndlessRank, RankReward,
           DivisionReward, EndlessReward)
};

namespace DivisionApi {
inline constexpr auto GetUserDivisionInfo = Reading<UserDivisionReply>("/Division/GetUserDivisionInfo");
inline constexpr auto GetUserRankInfo = Reading<UserRankReply>("/Division/GetUserRankInfo");
inline constexpr auto GetUserDivisionGroup =
    Reading<GetUserDivisionGroupInfoResponse>("/Division/GetUserDivisionGroup");
inline constexpr auto GetTotalRankTop50 = Reading<GetUserDivisionGroupInfoResponse>("/Division/GetTotalRankTop50");
inline constexpr auto GetEndlessRankTop50 = Reading<GetUserDivisionGroupInfoResponse>("/Division/GetEndlessRankTop50");
inline constexpr auto CheckDivisionReward = Changing<CheckDivisionRewardResponse>("/Division/CheckDivisionReward");
}  // namespace DivisionApi

namespace RefreshDivisionScoreApi {
inline constexpr Operation<Nothing, Nothing> RefreshDivision{HttpMethod::Get, "/RefreshDivisionScore/RefreshDivision"};
}
