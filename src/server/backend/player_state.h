#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/backend/division_messages.h"
#include "online/backend/game_messages.h"

// What the player's last treasure box has brought, for a game that missed the answer and asks again.
struct LastOpenedBox {
    Guid id;
    std::vector<RewardItemData> rewards;
    RECORD(LastOpenedBox, id, rewards)
};

// A match with others that the player went into, and on which device.
struct SharedMatch {
    int64_t start = 0;  // Names it.
    int64_t enteredAt = 0;
    std::string device;
    std::optional<int> difficulty;  // Earlier servers kept neither.
    int difficultyLevel = 0;
    RECORD(SharedMatch, start, enteredAt, device, difficulty, difficultyLevel)
};

struct PassOfSeason {
    int64_t season = -1;
    UserBattlePassInfo pass;
    RECORD(PassOfSeason, season, pass)
};

// Everything that the backend stores about a player, as one document. Ranked values have tables of their own.
struct PlayerState {
    UserInfo info;
    UserAssets assets;
    UserCustomData custom;

    std::vector<UserAchievement> achievements;
    UserBeginnerTask task;
    UserAttendance attendance;
    UserBattlePassInfo firstPass, seasonPass;
    int64_t season = -1;                    // Of the second one.
    std::vector<PassOfSeason> otherPasses;  // A clock that was wrong may have left one too early.
    int64_t formerSeason = -1;              // Earlier servers stored the last other pass in these two.
    UserBattlePassInfo formerPass;

    std::vector<UserCommodityBoughtRecord> bought;
    std::vector<UserDailyStoreItem> dailyOffers;
    std::vector<std::string> purchases;  // In-app items that are sold once; a season's with its number.

    LastOpenedBox lastOpenedBox;

    SharedMatch lastSharedMatch;
    std::vector<SharedMatch> earlierSharedMatches;  // The newest first. Their results may still wait with his game.
    std::vector<int> storyMaps;                     // Whose reward was paid.
    int wins = 0;

    int divisionScore = 0;
    int bestDivision = 1;
    CheckDivisionRewardResponse settled;  // What the last settlement has brought, until the player knows.
    int settledToldIn = -1;               // The period, as LAST_SEEN_SETTLEMENT names it.
    int64_t settledUntil = 0;             // The first period that is not settled.

    // The game's clock may be set back, or tell another zone; a day that has begun stays.
    int zoneOffset = 0;
    int64_t lastDay = 0, attendedDay = -1, storeDay = -1;

    RECORD(PlayerState, info, assets, custom, achievements, task, attendance, firstPass, seasonPass, season,
           otherPasses, formerSeason, formerPass, bought, dailyOffers, purchases, lastOpenedBox, lastSharedMatch,
           earlierSharedMatches, storyMaps, wins, divisionScore, bestDivision, settled, settledToldIn, settledUntil,
           zoneOffset, lastDay, attendedDay, storeDay)
};
