#pragma once

#include <string>

#include "online/backend/progress_messages.h"
#include "online/backend/room_messages.h"

struct ScoreUnit {
    std::string Key;      // What the score is for, such as "kill" or "win".
    float Original = -1;  // The measured value behind the score, or -1.
    float Score = 0;
    float Multipler = 1;
    RECORD(ScoreUnit, Key, Original, Score, Multipler)
};

struct PlayerScore {
    int64_t PlayerId = 0;
    float Score = 0;
    RECORD(PlayerScore, PlayerId, Score)
};

struct OnGameEndReply {
    std::vector<ScoreUnit> Scores;
    std::vector<PlayerScore> PlayerScoreList;  // The best first.
    std::optional<::GeneralReward> GeneralReward;
    std::vector<UserAchievement> AchievementChange;
    std::optional<UserBeginnerTask> TaskChange;
    int ScoreTotal = 0;
    bool DifficultyLevelChange = false;  // The difficulty's next level was unlocked.
    RECORD(OnGameEndReply, Scores, PlayerScoreList, GeneralReward, AchievementChange, TaskChange, ScoreTotal,
           DifficultyLevelChange)
};

struct OnStoreMapReward {
    std::optional<::GeneralReward> GeneralReward;
    RECORD(OnStoreMapReward, GeneralReward)
};

struct SensitiveWordResult {
    bool NeedReplace = false;
    std::string Text;
    RECORD(SensitiveWordResult, NeedReplace, Text)
};

// A GameEndMessage or EndlessGameEndMessage, encrypted by Seal.
struct GameEndQuery {
    std::optional<std::string> message, hash;
    RECORD(GameEndQuery, message, hash)
};

struct StoryMapQuery {
    std::optional<int> storyMapId;
    RECORD(StoryMapQuery, storyMapId)
};

struct ReRollFreeMapQuery {
    std::optional<int> times;  // The number of earlier rerolls of the next match's map.
    RECORD(ReRollFreeMapQuery, times)
};

struct ReplaceSensitiveWordsQuery {
    std::optional<std::string> text;
    RECORD(ReplaceSensitiveWordsQuery, text)
};

namespace GameApi {
inline constexpr auto OnGameEnd = Changing<OnGameEndReply, GameEndQuery>("/Game/OnGameEnd");
inline constexpr auto OnEndlessGameEnd = Changing<OnGameEndReply, GameEndQuery>("/Game/OnEndlessGameEnd");
inline constexpr auto ClaimStoryMapRewardWithoutScore =
    Changing<OnStoreMapReward, StoryMapQuery>("/Game/ClaimStoryMapRewardWithoutScore");
inline constexpr auto GetTimeStamp = Reading<int64_t>("/Game/GetTimeStamp");  // Unix seconds.
inline constexpr auto GetSeasonNumber = Reading<int>("/Game/GetSeasonNumber");
inline constexpr auto GetUserStoryMapPlayedInfo = Reading<std::vector<int>>("/Game/GetUserStoryMapPlayedInfo");
inline constexpr auto ReRollFreeMap =
    Changing<int, ReRollFreeMapQuery>("/Game/ReRollFreeMap");  // Returns the new total of coins.
inline constexpr auto MatchUser = Reading<MatchResult, Nothing, std::vector<int64_t>>("/Game/MatchUser");
inline constexpr auto ReplaceSensitiveWords =
    Reading<SensitiveWordResult, ReplaceSensitiveWordsQuery>("/Game/ReplaceSensitiveWords");
}  // namespace GameApi

// Calls that need no signed-in player.
namespace ClientVersionApi {
inline constexpr auto GetTimeStamp = Reading<int64_t>("/ClientVersion/GetTimeStamp");
inline constexpr auto GetTimeStampMilliseconds = Reading<int64_t>("/ClientVersion/GetTimeStampMilliseconds");
}  // namespace ClientVersionApi

struct DeviceScoreQuery {
    std::optional<std::string> socName, gpuName;
    RECORD(DeviceScoreQuery, socName, gpuName)
};

namespace DeviceCollectionApi {
inline constexpr auto GetDeviceScore =
    Reading<int, DeviceScoreQuery>("/DeviceCollection/GetDeviceScore");  // -1 for an unknown device.
}
