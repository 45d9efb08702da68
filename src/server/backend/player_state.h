#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/backend/division_messages.h"
#include "online/backend/game_messages.h"

// The contents of the player's last treasure box. A game that missed the reply can ask for them again.
struct LastOpenedBox {
    Guid id;
    std::vector<RewardItemData> rewards;
    RECORD(LastOpenedBox, id, rewards)
};

// A match with others, and the device on which the player entered it.
struct SharedMatch {
    int64_t start = 0;  // Identifies the match.
    int64_t enteredAt = 0;
    std::string device;
    std::optional<int> difficulty;  // Null if an earlier version of the server stored the match.
    int difficultyLevel = 0;
    RECORD(SharedMatch, start, enteredAt, device, difficulty, difficultyLevel)
};

struct PassOfSeason {
    int64_t season = -1;
    UserBattlePassInfo pass;
    RECORD(PassOfSeason, season, pass)
};

// A player's state in the backend, stored as one JSON text.
struct PlayerState {
    UserInfo info;
    UserAssets assets;
    UserCustomData custom;

    std::vector<UserAchievement> achievements;
    UserBeginnerTask task;
    UserAttendance attendance;
    UserBattlePassInfo firstPass, seasonPass;
    int64_t season = -1;                    // The season of `seasonPass`.
    std::vector<PassOfSeason> otherPasses;  // Kept in case a wrong clock has changed the season.
    int64_t formerSeason = -1;              // The season of `formerPass`. Both are only set in old stored states.
    UserBattlePassInfo formerPass;

    std::vector<UserCommodityBoughtRecord> bought;
    std::vector<UserDailyStoreItem> dailyOffers;
    // The ids of bought offers that are sold only once. The id of a season pass is followed by "@" and the season.
    std::vector<std::string> purchases;

    LastOpenedBox lastOpenedBox;

    SharedMatch lastSharedMatch;
    std::vector<SharedMatch> earlierSharedMatches;  // The newest first. The game may not have sent their results yet.
    std::vector<int> storyMaps;                     // Story maps whose reward was paid.
    int wins = 0;

    int divisionScore = 0;
    int bestDivision = 1;
    CheckDivisionRewardResponse settled;  // A ranking result that the player may not have seen.
    // The ranking period in which the game last asked for `settled`. Stored as its last day, in Unix days.
    int settledToldIn = -1;
    int64_t settledUntil = 0;  // The end of the first period that is not settled, in Unix seconds.

    // `zoneOffset` is in seconds east of UTC. The days below are counted in that zone.
    int zoneOffset = 0;
    int64_t lastDay = 0, attendedDay = -1, storeDay = -1;

    RECORD(PlayerState, info, assets, custom, achievements, task, attendance, firstPass, seasonPass, season,
           otherPasses, formerSeason, formerPass, bought, dailyOffers, purchases, lastOpenedBox, lastSharedMatch,
           earlierSharedMatches, storyMaps, wins, divisionScore, bestDivision, settled, settledToldIn, settledUntil,
           zoneOffset, lastDay, attendedDay, storeDay)
};
