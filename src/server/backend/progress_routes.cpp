#include <algorithm>
#include <bit>
#include <climits>

#include "server/backend/backend_routes.h"
#include "server/backend/tasks.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/lookups/row_lookups.h"

namespace {

bool HasBit(int64_t bits, int place) { return bits >> place & 1; }

TakeRewardResult TakeReward(Player& player, const std::vector<int>& items, const std::vector<int>& counts) {
    player.assets.Grant(items, counts);
    return {player.assets.Change(), GeneralReward{items, counts}};
}

// Levels

ClaimLevelRewardReply ClaimLevelReward(Player& player, const ClaimLevelRewardQuery& which) {
    UserAssets& assets = player.state.assets;
    const int level = which.level.value_or(-1);
    const auto* row = player.tables.Get<UserLevelConfig>().At(level);
    if (!row || level < 1 || level >= 64) throw Refusal(ErrorKind::WRONG_USER_LEVEL, "there is no such level");
    if (level > assets.Level) throw Refusal(ErrorKind::USER_LEVEL_NOT_ENOUGH, "the level is not reached");
    if (HasBit(assets.RewardStatus, level))
        throw Refusal(ErrorKind::LEVEL_REWARD_ALREADY_CLAIMED, "the reward is claimed already");
    assets.RewardStatus |= int64_t(1) << level;
    TakeRewardResult taken = TakeReward(player, row->item_list, row->count_list);
    return {taken.AssetsChange, taken.Reward, UserLevelInfoReply{assets.Level, assets.LevelScore, assets.RewardStatus}};
}

// Achievements

GetAchievementRewardReply GetAchievementReward(Player& player, const GetAchievementRewardQuery& which) {
    const auto found = std::ranges::find_if(player.state.achievements, [&](const UserAchievement& achievement) {
        return achievement.ConfigId == which.configId && achievement.Target == which.target.value_or("");
    });
    if (found == player.state.achievements.end())
        throw Refusal(ErrorKind::NO_ACHIEVEMENT_RECORD, "nothing of it was counted");
    const auto* row = player.tables.Get<AchievementConfig>().At(found->ConfigId);
    if (!row || size_t(found->CurrentIndex) >= std::min(row->progress_list.size(), row->exp_list.size()))
        throw Refusal(ErrorKind::NO_ACHIEVEMENT_CONFIG, "the achievement has no such stage");
    const size_t stage = size_t(found->CurrentIndex);
    if (found->Received) throw Refusal(ErrorKind::ACHIEVEMENT_FINISHED, "all its rewards are taken");
    if (found->Progress < row->progress_list[stage])
        throw Refusal(ErrorKind::ACHIEVEMENT_NOT_COMPLETED, "the stage is not complete");

    player.assets.Grant(int(MoneyType::Exp), row->exp_list[stage]);
    const bool isLast = stage + 1 == row->progress_list.size();
    isLast ? void(found->Received = true) : void(++found->CurrentIndex);
    return {*found, player.assets.Change()};
}

// Beginner's tasks

TakeTaskRewardReply TakeTaskReward(Player& player, const TakeTaskRewardQuery& which) {
    player.Today(which.timeZoneOffset);
    UserBeginnerTask& tasks = player.state.task;
    const int index = which.index.value_or(-1);
    if (index < 0 || size_t(index) >= tasks.TaskList.size())
        throw Refusal(ErrorKind::TASK_REWARD_RECEIVED, "there is no such task any more");
    if (!IsTaskDayOpen(player)) throw Refusal(ErrorKind::NOT_TASK_TIME_YET, "its day has not come");
    const auto* row = player.tables.Get<BeginnerTaskConfig>().At(tasks.TaskList[size_t(index)].Id);
    if (!row) throw Refusal(ErrorKind::NO_TASK_CONFIG, "the task has no row");
    if (tasks.TaskList[size_t(index)].Progress < row->target_progress)
        throw Refusal(ErrorKind::TASK_NOT_COMPLETE, "the task is not complete");
    tasks.TaskList.erase(tasks.TaskList.begin() + index);
    ++tasks.FinishedCount;
    player.assets.Grant(int(MoneyType::Coin), row->coin);
    return {player.state.assets.CoinCount, tasks};
}

TakeDayRewardReply TakeDayReward(Player& player, const TimeZoneQuery& zone) {
    player.Today(zone.timeZoneOffset);
    UserBeginnerTask& tasks = player.state.task;
    const std::vector<BeginnerTaskDayConfig>& days = player.tables.Get<BeginnerTaskDayConfig>().Rows();
    if (size_t(tasks.DayIndex) >= days.size()) throw Refusal(ErrorKind::NO_DAY_TASK_CONFIG, "there is no such day");
    if (tasks.Received) throw Refusal(ErrorKind::DAY_TASK_REWARD_RECEIVED, "the day's reward is taken");
    if (!tasks.TaskList.empty()) throw Refusal(ErrorKind::TASK_NOT_COMPLETE, "some of its tasks are left");
    TakeRewardResult taken = TakeReward(player, {days[size_t(tasks.DayIndex)].reward_item}, {1});
    if (size_t(tasks.DayIndex) + 1 == days.size()) {
        tasks.Received = true;
    } else {
        tasks = {.PlayerId = tasks.PlayerId, .StartTime = tasks.StartTime, .DayIndex = tasks.DayIndex + 1};
        for (const BeginnerTaskConfig* task : GetBeginnerTasksOfDay(player.tables, tasks.DayIndex))
            tasks.TaskList.push_back({task->id});
    }
    return {std::move(taken), tasks};
}

// Attendance

UserAttendance AttendToday(Player& player, const TimeZoneQuery& zone) {
    constexpr int Days = 7;
    const int64_t today = player.Today(zone.timeZoneOffset);
    UserAttendance& attendance = player.state.attendance;
    const int attended = std::popcount(unsigned(attendance.LoginStatus));
    if (today > player.state.attendedDay && attended < Days) attendance.LoginStatus |= 1 << attended;
    player.state.attendedDay = today;
    return attendance;
}

TakeRewardResult TakeAttendance(Player& player, const TakeAttendanceQuery& which) {
    UserAttendance& attendance = player.state.attendance;
    const int day = which.dayIndex.value_or(-1);
    const std::vector<AttendanceRewardConfig>& rewards = player.tables.Get<AttendanceRewardConfig>().Rows();
    if (day < 0 || size_t(day) >= rewards.size()) throw Refusal(ErrorKind::ARG_OUT_OF_RANGE, "there is no such day");
    if (HasBit(attendance.RewardIndex, day)) throw Refusal(ErrorKind::ALREADY_TOOK_ATTENDANCE, "it is taken already");
    if (std::popcount(unsigned(attendance.LoginStatus)) <= day)
        throw Refusal(ErrorKind::NOT_READY_FOR_CLAIM, "the day has not come");
    attendance.RewardIndex |= 1 << day;
    return TakeReward(player, rewards[size_t(day)].item_list, rewards[size_t(day)].count_list);
}

// Battle passes

ClaimBattlePassRewardResult ClaimBattlePassReward(Player& player, const ClaimBattlePassRewardsQuery& which) {
    UserBattlePassInfo& pass = which.firstPass.value_or(false) ? player.state.firstPass : player.state.seasonPass;
    const std::vector<const BattlePassConfig*> levels = which.firstPass.value_or(false)
                                                            ? GetFirstPassConfig(player.tables)
                                                            : GetBattlePassConfig(player.tables, pass.PassId);
    const int level = which.passLevel.value_or(-1), track = which.superPassLevel.value_or(-1);
    if (level < 0 || level >= 64 || size_t(level) >= levels.size())
        throw Refusal(ErrorKind::NO_BATTLE_PASS_CONFIG, "there is no such level");
    const BattlePassConfig& row = *levels[size_t(level)];
    if (track < 0 || size_t(track) >= std::min(pass.ClaimStatus.size(), row.item_list.size()) ||
        row.item_list[size_t(track)] < 0)
        throw Refusal(ErrorKind::WRONG_PARAM, "this level has no such reward");
    if (track > pass.SuperPassLevel) throw Refusal(ErrorKind::SUPER_PASS_LEVEL_NOT_ENOUGH, "the pass is not bought");
    if (pass.Exp < row.exp) throw Refusal(ErrorKind::EXP_NOT_ENOUGH, "the level is not reached");
    if (HasBit(pass.ClaimStatus[size_t(track)], level))
        throw Refusal(ErrorKind::REWARD_CLAIMED, "it is claimed already");
    pass.ClaimStatus[size_t(track)] |= int64_t(1) << level;
    return {TakeReward(player, {row.item_list[size_t(track)]}, {row.count_list.at(size_t(track))}), pass};
}

}  // namespace

bool IsTaskDayOpen(Player& player) {
    const UserBeginnerTask& task = player.state.task;
    return GetDayDiffBetween(player.now, task.StartTime, player.state.zoneOffset,
                             player.tables.GetParameters().TASK_UPDATE_TIME_OFFSET) >= task.DayIndex;
}

void AdvanceTask(Player& player, std::string_view key, int count) {
    if (count <= 0 || !IsTaskDayOpen(player)) return;
    for (BeginnerTaskData& task : player.state.task.TaskList) {
        const auto* row = player.tables.Get<BeginnerTaskConfig>().At(task.Id);
        if (row && row->key == key)
            task.Progress = int(std::min<int64_t>(int64_t(task.Progress) + count, row->target_progress));
    }
}

void AdvanceAchievement(Player& player, std::string_view key, std::string_view target, int count) {
    const AchievementConfig* row = GetAchievementConfig(player.tables, key, target);
    if (count <= 0 || !row) return;
    const std::vector<std::string> targets = GetAchievementTargetListByKey(player.tables, key);
    if (std::ranges::find(targets, target) == targets.end()) return;
    std::vector<UserAchievement>& known = player.state.achievements;
    auto found = std::ranges::find_if(known, [&](const UserAchievement& achievement) {
        return achievement.ConfigId == row->id && achievement.Target == target;
    });
    if (found == known.end()) found = known.insert(found, {player.call.player, row->id, std::string(target)});
    found->Progress = int(std::min<int64_t>(int64_t(found->Progress) + count, INT_MAX));
}

void AddProgressRoutes(BackendRoutes& backend) {
    backend.Add(UserLevelApi::GetUserLevelInfo, [](Player& player) {
        const UserAssets& assets = player.state.assets;
        return UserLevelInfoReply{assets.Level, assets.LevelScore, assets.RewardStatus};
    });
    backend.Add(UserLevelApi::ClaimLevelReward, ClaimLevelReward);
    backend.Add(AchievementApi::GetUserAchievements, [](Player& player) { return player.state.achievements; });
    backend.Add(AchievementApi::GetAchievementReward, GetAchievementReward);
    backend.Add(TaskApi::GetBeginnerTask, [](Player& player) { return player.state.task; });
    backend.Add(TaskApi::TakeTaskReward, TakeTaskReward);
    backend.Add(TaskApi::TakeDayReward, TakeDayReward);
    backend.Add(UserAttendanceApi::GetUserAttendanceRecord, AttendToday);
    backend.Add(UserAttendanceApi::TakeAttendance, TakeAttendance);
    backend.Add(UserBattlePassApi::FetchBattlePassInfo, [](Player& player) {
        return FetchBattlePassInfoResult{player.state.firstPass, player.state.seasonPass};
    });
    backend.Add(UserBattlePassApi::ClaimBattlePassRewards, ClaimBattlePassReward);
}
