/*
 * Computes the timers, calendar days, levels and rewards of an account. The functions keep no
 * state: the time comes in as `now`, and changed Tickets or UserLevel values are returned for the
 * caller to keep. Calculations by calendar day share DayNumber, so their days begin at the same
 * moment if they get the same offsets.
 */
#include "sim/data/lookups/account_rules.h"

#include <algorithm>
#include <set>

#include "sim/core/consts.h"
#include "sim/math/bits_utils.h"

using Consts::SecondOneDay;

// An `openTime` after `now` counts as `now`, so the wait never exceeds need_time. With need_time
// 100 and openTime 1000, the result is 70 at 1030 and 100 at 900.
int64_t GetUnlockLeftTime(const TreasureBoxConfig& box, int64_t openTime, int64_t now) {
    return openTime == -1 ? box.need_time : std::max<int64_t>(0, std::min(openTime, now) + box.need_time - now);
}

int GetCostDiamondByLeftTime(const Parameters& parameters, int64_t leftTime) {
    const int64_t secondsOfOne = std::max(1, parameters.SECONDS_TREASURE_BOX_COST_ONE_DIAMOND);
    // Rounds up: at 60 seconds for a diamond, 61 seconds cost 2 and 0 seconds cost nothing.
    return int((std::max<int64_t>(0, leftTime) + secondsOfOne - 1) / secondsOfOne);
}

Tickets UpdateTicketCount(const Parameters& parameters, Tickets tickets, int64_t now) {
    tickets.timestamp = std::min(tickets.timestamp, now);  // The clock may have been set back.
    const int64_t interval = std::max(1, parameters.TICKET_UPDATE_INTERVAL);
    const int64_t room = std::max(0, parameters.MAX_TICKET_COUNT - tickets.count);
    const int64_t refills = std::clamp<int64_t>((now - tickets.timestamp) / interval, 0, room);
    // Advances by whole intervals only, so the time already waited for the next ticket isn't lost.
    // With interval 100, timestamp 1000, 2 of 5 tickets and now 1250, the result is 4 tickets and
    // timestamp 1200.
    return {tickets.count + int(refills), tickets.timestamp + refills * interval};
}

int64_t DayNumber(int64_t time, int zoneOffset, int beginOfDay) {
    return (time + zoneOffset - beginOfDay) / SecondOneDay;
}

int GetDayDiffBetween(int64_t currentTime, int64_t baseTimeStamp, int timeZoneOffset, int timeOffset) {
    // Counts the day boundaries between the times, not full spans of 24 hours: one minute across a
    // boundary gives 1.
    return int(DayNumber(currentTime, timeZoneOffset, timeOffset) -
               DayNumber(baseTimeStamp, timeZoneOffset, timeOffset));
}

int64_t GetTaskDayOpeningTime(int64_t startTime, int day, int timeZoneOffset, int timeOffset) {
    // Reverses DayNumber, hence the opposite signs of the offsets.
    return (DayNumber(startTime, timeZoneOffset, timeOffset) + day) * SecondOneDay - timeZoneOffset + timeOffset;
}

bool IsMatchOpening(const Parameters& parameters, int64_t now, int timeZoneOffset) {
    const int start = parameters.BATTLE_MODE_START_TIME_DAILY, end = parameters.BATTLE_MODE_END_TIME_DAILY;
    const int64_t time = (now + timeZoneOffset) % SecondOneDay;
    if (start == end) return false;
    // If start is after end, the opening hours span midnight: from 79200 to 7200 it is open at
    // 23:00 and at 01:00. Both limits are included.
    return start < end ? start <= time && time <= end : time >= start || time <= end;
}

int64_t GetNextDivisionSettlement(int64_t now) {
    constexpr int64_t First = 39'600, Period = 2 * SecondOneDay;
    // The result is always later than `now`: exactly at First it is already First + Period.
    return now < First ? First : First + ((now - First) / Period + 1) * Period;
}

std::vector<const BeginnerTaskConfig*> GetBeginnerTasksOfDay(const Configurator& tables, int day) {
    const std::vector<BeginnerTaskDayConfig>& days = tables.Get<BeginnerTaskDayConfig>().Rows();
    std::vector<const BeginnerTaskConfig*> tasks;
    // The cast makes a negative day huge, so this rejects it as well.
    if (size_t(day) >= days.size()) return tasks;
    int id = 0;
    // Task ids run on from day to day: with counts 3 and 2, day 1 has the ids 3 and 4.
    for (int earlier = 0; earlier < day; ++earlier) id += days[size_t(earlier)].task_count;
    for (int last = id + days[size_t(day)].task_count; id < last; ++id) {
        if (const BeginnerTaskConfig* task = tables.Get<BeginnerTaskConfig>().At(id)) tasks.push_back(task);
    }
    return tasks;
}

UserLevel AddLevelScore(const Configurator& tables, UserLevel level, int gained) {
    level.score += gained;
    // Each row holds the price of reaching it. With prices 100 and 120, a score of 250 gains two
    // levels and leaves 30. After the last row the score just accumulates.
    while (const UserLevelConfig* next = tables.Get<UserLevelConfig>().At(level.level + 1)) {
        if (level.score < next->level_score) break;
        level.score -= next->level_score;
        ++level.level;
    }
    return level;
}

BattlePassSeason GetBattlePassSeason(const Configurator& tables, int64_t now) {
    const Parameters& parameters = tables.GetParameters();
    const int64_t length = std::max(1, parameters.BATTLE_PASS_LENGTH);
    BattlePassSeason season;
    season.period = (now - parameters.BATTLE_PASS_START_TIME) / length;
    season.end = parameters.BATTLE_PASS_START_TIME + (season.period + 1) * length;

    // The set sorts the ids and drops repeats, since a pass has a row for each level. With passes
    // 2 and 5, season 3 takes index 1, which is pass 5.
    std::set<int> passes;
    for (const BattlePassConfig& level : tables.Get<BattlePassConfig>()) {
        if (level.pass_id >= 0) passes.insert(level.pass_id);
    }
    if (!passes.empty())
        season.passId = *std::next(passes.begin(), std::max<int64_t>(0, season.period) % int64_t(passes.size()));
    return season;
}

int GetBattlePassLevel(const std::vector<const BattlePassConfig*>& pass, int exp) {
    // Needs rows in ascending order of exp: for 0, 100 and 250, an exp of 100 reaches 2 levels.
    return int(std::ranges::find_if(pass, [&](const BattlePassConfig* level) { return level->exp > exp; }) -
               pass.begin());
}

std::vector<BattlePassReward> GetClaimableRewards(const std::vector<const BattlePassConfig*>& pass, int exp,
                                                  const std::vector<int64_t>& claimed, int highestTrack) {
    std::vector<BattlePassReward> rewards;
    for (const BattlePassConfig* level : pass) {
        if (exp < level->exp) break;
        const size_t tracks = std::min({size_t(highestTrack + 1), claimed.size(), level->item_list.size()});
        for (size_t track = 0; track < tracks; ++track) {
            // A negative item means that the level has no reward on this track.
            if (level->item_list[track] >= 0 && BitsUtils::GetNthBits(claimed[track], level->level) == 0)
                rewards.push_back({level->level, int(track), level->item_list[track], level->count_list.at(track)});
        }
    }
    return rewards;
}

BattleExp GetBattleExp(const BattleExpRulesConfig& rule, int score, bool endless) {
    if (rule.ratio <= 0 || score <= 0) return {};
    const float exp = float(score) / rule.ratio;
    // Endless matches have no maximum. Otherwise, a score of 250 at ratio 100 gives 2 and a fill
    // of 0.5, or 1 and a full bar if the maximum is 1.
    if (!endless && int(exp) > rule.max) return {rule.max, 1};
    return {int(exp), exp - float(int(exp))};
}
