#pragma once

#include <string>

#include "online/backend/store_messages.h"

// ConfigId is the id of the achievement's row. Target is the counted thing, such as an enemy.
struct UserAchievement {
    int64_t PlayerId = 0;
    int ConfigId = 0;
    std::string Target;
    int CurrentIndex = 0;  // The current stage, counted from 0.
    int Progress = 0;
    bool Received = false;  // The rewards of all stages were claimed.
    RECORD(UserAchievement, PlayerId, ConfigId, Target, CurrentIndex, Progress, Received)
};

struct GetAchievementRewardQuery {
    std::optional<int> configId;
    std::optional<std::string> target;
    RECORD(GetAchievementRewardQuery, configId, target)
};

struct GetAchievementRewardReply {
    std::optional<UserAchievement> Achievement;
    std::optional<UserAssetsChange> AssetsChange;
    RECORD(GetAchievementRewardReply, Achievement, AssetsChange)
};

namespace AchievementApi {
inline constexpr auto GetUserAchievements = Reading<std::vector<UserAchievement>>("/Achievement/GetUserAchievements");
inline constexpr auto GetAchievementReward =
    Changing<GetAchievementRewardReply, GetAchievementRewardQuery>("/Achievement/GetAchievementReward");
}  // namespace AchievementApi

struct BeginnerTaskData {
    int Id = 0;  // The id of the task's row.
    int Progress = 0;
    RECORD(BeginnerTaskData, Id, Progress)
};

struct UserBeginnerTask {
    int64_t PlayerId = 0;
    int64_t StartTime = 0;  // The time at which the tasks of the first day opened, in Unix seconds.
    int DayIndex = 0;
    int FinishedCount = 0;                   // The number of the day's tasks that are no longer in TaskList.
    bool Received = false;                   // The final day's reward was claimed.
    std::vector<BeginnerTaskData> TaskList;  // The day's tasks with unclaimed rewards.
    RECORD(UserBeginnerTask, PlayerId, StartTime, DayIndex, FinishedCount, Received, TaskList)
};

struct TakeTaskRewardQuery {
    std::optional<int> index;  // An index into TaskList.
    std::optional<int> timeZoneOffset;
    RECORD(TakeTaskRewardQuery, index, timeZoneOffset)
};

struct TakeTaskRewardReply {
    int NewCoin = 0;  // The new total.
    std::optional<UserBeginnerTask> UserTaskData;
    RECORD(TakeTaskRewardReply, NewCoin, UserTaskData)
};

struct TakeDayRewardReply {
    std::optional<::TakeRewardResult> TakeRewardResult;
    std::optional<UserBeginnerTask> UserTaskData;
    RECORD(TakeDayRewardReply, TakeRewardResult, UserTaskData)
};

namespace TaskApi {
inline constexpr auto GetBeginnerTask = Reading<UserBeginnerTask>("/Task/GetBeginnerTask");
inline constexpr auto TakeTaskReward = Changing<TakeTaskRewardReply, TakeTaskRewardQuery>("/Task/TakeTaskReward");
inline constexpr auto TakeDayReward = Changing<TakeDayRewardReply, TimeZoneQuery>("/Task/TakeDayReward");
}  // namespace TaskApi

struct UserAttendance {
    int64_t PlayerId = 0;
    int RewardIndex = 0;  // Bit n: the reward of day n has been taken. Days count from 0.
    int LoginStatus = 0;  // One set bit for each day with a login, up to seven.
    int64_t CreateTime = 0;
    RECORD(UserAttendance, PlayerId, RewardIndex, LoginStatus, CreateTime)
};

struct TakeAttendanceQuery {
    std::optional<int> dayIndex;
    RECORD(TakeAttendanceQuery, dayIndex)
};

namespace UserAttendanceApi {
inline constexpr auto GetUserAttendanceRecord =
    Reading<UserAttendance, TimeZoneQuery>("/UserAttendance/GetUserAttendanceRecord");  // Also marks today as attended.
inline constexpr auto TakeAttendance =
    Changing<TakeRewardResult, TakeAttendanceQuery>("/UserAttendance/TakeAttendance");
}  // namespace UserAttendanceApi

struct UserBattlePassInfo {
    int64_t PlayerId = 0;
    int PassId = 0;
    int Exp = 0;
    std::vector<int64_t> ClaimStatus;  // One number for each track. Bit n is set if the reward of level n was claimed.
    int SuperPassLevel = 0;            // The highest track that the player owns: 0 is free, 1 is bought.
    RECORD(UserBattlePassInfo, PlayerId, PassId, Exp, ClaimStatus, SuperPassLevel)
};

struct FetchBattlePassInfoResult {
    std::optional<UserBattlePassInfo> FirstPass;
    std::optional<UserBattlePassInfo> BattlePass;  // The season's pass.
    RECORD(FetchBattlePassInfoResult, FirstPass, BattlePass)
};

struct ClaimBattlePassRewardsQuery {
    std::optional<bool> firstPass;
    std::optional<int> passLevel, superPassLevel;
    RECORD(ClaimBattlePassRewardsQuery, firstPass, passLevel, superPassLevel)
};

struct ClaimBattlePassRewardResult {
    std::optional<TakeRewardResult> RewardResult;
    std::optional<UserBattlePassInfo> NewBattlePassInfo;
    RECORD(ClaimBattlePassRewardResult, RewardResult, NewBattlePassInfo)
};

namespace UserBattlePassApi {
inline constexpr auto FetchBattlePassInfo = Reading<FetchBattlePassInfoResult>("/UserBattlePass/FetchBattlePassInfo");
inline constexpr auto ClaimBattlePassRewards =
    Changing<ClaimBattlePassRewardResult, ClaimBattlePassRewardsQuery>("/UserBattlePass/ClaimBattlePassRewards");
}  // namespace UserBattlePassApi
