#pragma once

#include <cstdint>
#include <vector>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

// What an account comes to by the clock and by its experience, worked out alike by the game and its server. Times are
// seconds since 1970.

// From so many pictures the players choose their heads. The packer sees to it that no more are drawn.
inline constexpr int HeadIconCount = 8;

// Until the box has unlocked. Its `openTime` is -1 before that has begun.
int64_t GetUnlockLeftTime(const TreasureBoxConfig& box, int64_t openTime, int64_t now);

// What opens a box so long before its time.
int GetCostDiamondByLeftTime(const Parameters& parameters, int64_t leftTime);

struct Tickets {
    int count = 0;
    int64_t timestamp = 0;  // Of the last refill; the next ones follow in whole intervals.
};
Tickets UpdateTicketCount(const Parameters& parameters, Tickets tickets, int64_t now);

// The number of the day of a time, for someone so many seconds east of UTC. Days begin so long after midnight.
int64_t DayNumber(int64_t time, int zoneOffset, int beginOfDay = 0);

// How many days have begun for him since `baseTimeStamp`.
int GetDayDiffBetween(int64_t currentTime, int64_t baseTimeStamp, int timeZoneOffset, int timeOffset = 0);

// When a day of the beginner's tasks opens: `day` days after the one on which he has begun.
int64_t GetTaskDayOpeningTime(int64_t startTime, int day, int timeZoneOffset, int timeOffset);

// Whether strangers are matched for battles now. The hours are the player's own, and may run across midnight.
bool IsMatchOpening(const Parameters& parameters, int64_t now, int timeZoneOffset);

// Divisions are settled every second day at 11:00 UTC. Of the settlement's own second it is the next one.
int64_t GetNextDivisionSettlement(int64_t now);

// The tasks of a day of the beginner's, counted from 0.
std::vector<const BeginnerTaskConfig*> GetBeginnerTasksOfDay(const Configurator& tables, int day);

struct UserLevel {
    int level = 0;
    int score = 0;  // Towards the next level.
};
UserLevel AddLevelScore(const Configurator& tables, UserLevel level, int gained);

// The season's pass. The table's passes take turns.
struct BattlePassSeason {
    int64_t period = 0;  // Since BATTLE_PASS_START_TIME.
    int passId = -1;     // Below zero when the table has no season's pass.
    int64_t end = 0;
};
BattlePassSeason GetBattlePassSeason(const Configurator& tables, int64_t now);

// How many levels of a pass (GetFirstPassConfig, GetBattlePassConfig) so much experience reaches.
int GetBattlePassLevel(const std::vector<const BattlePassConfig*>& pass, int exp);

struct BattlePassReward {
    int level = 0, track = 0;
    int item = 0, count = 0;
};

// What so much experience has reached and the player has not claimed, level by level. `claimed` has a bit for each
// level of a track; tracks above `highestTrack` are not his.
std::vector<BattlePassReward> GetClaimableRewards(const std::vector<const BattlePassConfig*>& pass, int exp,
                                                  const std::vector<int64_t>& claimed, int highestTrack);

// The pass experience that a line of a match's score brings, and the part of the next point. An endless run's has no
// limit.
struct BattleExp {
    int exp = 0;
    float fill = 0;
};
BattleExp GetBattleExp(const BattleExpRulesConfig& rule, int score, bool endless);
