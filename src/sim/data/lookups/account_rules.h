#pragma once

#include <cstdint>
#include <vector>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// Rules for accounts. Times are in seconds since 1970.

inline constexpr int HeadIconCount = 8;

// The seconds until the box is unlocked. `openTime` is when the unlocking began, or -1 if it has not.
int64_t GetUnlockLeftTime(const TreasureBoxConfig& box, int64_t openTime, int64_t now);

int GetCostDiamondByLeftTime(const Parameters& parameters, int64_t leftTime);

struct Tickets {
    int count = 0;
    int64_t timestamp = 0;  // When the wait for the next ticket began.
};
Tickets UpdateTicketCount(const Parameters& parameters, Tickets tickets, int64_t now);

// The days since 1970. `zoneOffset` is in seconds east of UTC. Days begin `beginOfDay` seconds after midnight.
int64_t DayNumber(int64_t time, int zoneOffset, int beginOfDay = 0);

// The number of days that have begun since `baseTimeStamp`. For the offsets, see DayNumber.
int GetDayDiffBetween(int64_t currentTime, int64_t baseTimeStamp, int timeZoneOffset, int timeOffset = 0);

// The earliest time for the beginner's tasks of day `day`. Day 0 is the day of `startTime`.
int64_t GetTaskDayOpeningTime(int64_t startTime, int day, int timeZoneOffset, int timeOffset);

// Whether battles with strangers are open now, in the player's time zone.
bool IsMatchOpening(const Parameters& parameters, int64_t now, int timeZoneOffset);

// Divisions are settled every second day at 11:00 UTC.
int64_t GetNextDivisionSettlement(int64_t now);

// The beginner's tasks of a day. Days count from 0.
std::vector<const BeginnerTaskConfig*> GetBeginnerTasksOfDay(const Configurator& tables, int day);

struct UserLevel {
    int level = 0;
    int score = 0;  // The score since the last level-up.
};
UserLevel AddLevelScore(const Configurator& tables, UserLevel level, int gained);

// A season of the battle pass. Each season uses the next pass of the table, in turn.
struct BattlePassSeason {
    int64_t period = 0;  // The season's number. Season 0 began at BATTLE_PASS_START_TIME.
    int passId = -1;     // Negative if the table has no pass for seasons.
    int64_t end = 0;
};
BattlePassSeason GetBattlePassSeason(const Configurator& tables, int64_t now);

// The number of levels that `exp` reaches.
int GetBattlePassLevel(const std::vector<const BattlePassConfig*>& pass, int exp);

struct BattlePassReward {
    int level = 0, track = 0;
    int item = 0, count = 0;
};

// The rewards that the player can claim. `claimed` has a bit mask of levels for each track.
std::vector<BattlePassReward> GetClaimableRewards(const std::vector<const BattlePassConfig*>& pass, int exp,
                                                  const std::vector<int64_t>& claimed, int highestTrack);

// The battle pass experience for one line of a match's score.
struct BattleExp {
    int exp = 0;
    float fill = 0;  // The progress to the next point of `exp`, or 1 if `exp` was cut to the rule's maximum.
};
BattleExp GetBattleExp(const BattleExpRulesConfig& rule, int score, bool endless);
