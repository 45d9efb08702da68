#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "online/backend/backend_operation.h"

struct UserHistory {
    Guid Id;
    int64_t PlayerId = 0;
    int64_t Timestamp = 0;  // When the server received the match's result, in Unix seconds.
    float GameTime = 0;     // In seconds.
    int64_t GameStartTime = 0;
    int MapType = 0;  // A GameMapType.
    int TypedMapId = 0;
    int MapId = 0;
    bool Win = false;
    int KillCount = 0;
    float MapUnlockRatio = 0;
    float Exp = 0;
    int Score = 0;
    int Difficulty = 0;       // 10000 * difficulty + level.
    std::string DynamicInfo;  // Details of the match, in JSON. Empty if they were too long.
    RECORD(UserHistory, Id, PlayerId, Timestamp, GameTime, GameStartTime, MapType, TypedMapId, MapId, Win, KillCount,
           MapUnlockRatio, Exp, Score, Difficulty, DynamicInfo)
};

struct UserInfo {
    int64_t PlayerId = 0;
    std::string Name;
    std::optional<std::string> Signature;
    int IconIndex = 0;
    std::optional<std::vector<UserHistory>> Histories;  // Not set in rankings.
    RECORD(UserInfo, PlayerId, Name, Signature, IconIndex, Histories)
};

struct UserInfoOverall {
    std::optional<::UserInfo> UserInfo;
    int Level = 0;
    int LevelScore = 0;
    int CurrentDivision = 0;                                  // Divisions count from 1.
    int DivisionRank = -1, WorldRank = -1, EndlessRank = -1;  // Places count from 0. Negative without a place.
    RECORD(UserInfoOverall, UserInfo, Level, LevelScore, CurrentDivision, DivisionRank, WorldRank, EndlessRank)
};

struct GetUserInfoArg {
    int64_t Id = 0;
    RECORD(GetUserInfoArg, Id)
};

struct AddUserInfoArg {
    std::string Name, Signature;
    int IconIndex = 0;
    RECORD(AddUserInfoArg, Name, Signature, IconIndex)
};

struct ChangeSignatureArg {
    std::string Signature;
    RECORD(ChangeSignatureArg, Signature)
};

struct ChangeSignatureReply {
    std::string Signature;     // The signature that is stored now.
    bool Senstive = false;     // The text was changed before it was stored.
    bool LengthLimit = false;  // The text was too long and is not stored.
    RECORD(ChangeSignatureReply, Signature, Senstive, LengthLimit)
};

struct ChangeUserNameArg {
    std::string Name;
    RECORD(ChangeUserNameArg, Name)
};

struct ChangeUserIconArg {
    int IconIndex = 0;
    RECORD(ChangeUserIconArg, IconIndex)
};

namespace UserInfoApi {
inline constexpr auto FetchUserInfo = Reading<UserInfo>("/UserInfo/FetchUserInfo");
inline constexpr auto GetUserInfoDetailedById =
    Reading<UserInfo, Nothing, GetUserInfoArg>("/UserInfo/GetUserInfoDetailedById");
inline constexpr auto GetUserInfoOverallById =
    Reading<UserInfoOverall, Nothing, GetUserInfoArg>("/UserInfo/GetUserInfoOverallById");
inline constexpr auto AddUserInfo = Changing<UserInfo, Nothing, AddUserInfoArg>("/UserInfo/AddUserInfo");
inline constexpr auto ChangeSignature =
    Changing<ChangeSignatureReply, Nothing, ChangeSignatureArg>("/UserInfo/ChangeSignature");
inline constexpr auto ChangeUserName = Changing<UserInfo, Nothing, ChangeUserNameArg>("/UserInfo/ChangeUserName");
inline constexpr auto ChangeUserIcon = Changing<UserInfo, Nothing, ChangeUserIconArg>("/UserInfo/ChangeUserIcon");
}  // namespace UserInfoApi

struct UserLevelInfoReply {
    int Level = 0;
    int LevelScore = 0;        // Experience gained since the level was reached.
    int64_t RewardStatus = 0;  // Bit n: the reward of level n has been claimed.
    RECORD(UserLevelInfoReply, Level, LevelScore, RewardStatus)
};

struct ClaimLevelRewardQuery {
    std::optional<int> level;
    RECORD(ClaimLevelRewardQuery, level)
};

struct ClaimLevelRewardReply {
    std::optional<UserAssetsChange> AssetsChange;
    std::optional<::GeneralReward> GeneralReward;
    std::optional<UserLevelInfoReply> LevelInfo;
    RECORD(ClaimLevelRewardReply, AssetsChange, GeneralReward, LevelInfo)
};

namespace UserLevelApi {
inline constexpr auto GetUserLevelInfo = Reading<UserLevelInfoReply>("/UserLevel/GetUserLevelInfo");
inline constexpr auto ClaimLevelReward =
    Changing<ClaimLevelRewardReply, ClaimLevelRewardQuery>("/UserLevel/ClaimLevelReward");
}  // namespace UserLevelApi

// Small values that the game keeps for a player, as "key|value|key|value".
struct UserCustomData {
    int64_t PlayerId = 0;
    std::string IntData;
    std::string StrData;
    RECORD(UserCustomData, PlayerId, IntData, StrData)
};

struct SetUserDataQuery {
    std::optional<std::string> userData;
    RECORD(SetUserDataQuery, userData)
};

namespace UserCustomDataApi {
inline constexpr auto SetUserIntData = Changing<int, SetUserDataQuery>("/UserCustomData/SetUserIntData");
inline constexpr auto SetUserStringData = Changing<int, SetUserDataQuery>("/UserCustomData/SetUserStringData");
inline constexpr auto FetchUserData = Reading<UserCustomData>("/UserCustomData/FetchUserData");
}  // namespace UserCustomDataApi
