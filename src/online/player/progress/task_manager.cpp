#include "online/player/progress/task_manager.h"

#include <algorithm>
#include <utility>

#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/task_client.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "sim/data/lookups/account_rules.h"

namespace {

struct ClaimedTask {
    int task_id = 0;
    std::vector<RewardEntry> rewards_oa;
    RECORD(ClaimedTask, task_id, rewards_oa)
};

}  // namespace

TaskManager::TaskManager(Scope& account)
    : _tables(account.Need<Configurator>()),
      _time(account.Need<ServerTimeManager>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()) {
    _calls.KeepFresh([this] { return InitBeginnerTask(Hints::Hidden); });
}

Task<bool> TaskManager::InitBeginnerTask(Hints hints) {
    const auto fetched = co_await _calls.Fetch(hints, &TaskClient::GetBeginnerTaskAsync);
    if (fetched.Succeeded()) SetUserBeginnerTask(fetched.reply);
    co_return fetched.Succeeded();
}

void TaskManager::SetUserBeginnerTask(::UserBeginnerTask task) {
    _task = std::move(task);
    _task->DayIndex = std::max(_task->DayIndex, 0);
    _events.OnBeginnerTaskChanged.Raise();
}

bool TaskManager::CheckTaskDayOpen() const {
    if (!_task) return false;
    if (_task->DayIndex == 0) return true;  // Keeps the first day's tasks visible if the clock was set back.
    const int zone = _time.GetZoneOffsetSec(), begin = _tables.GetParameters().TASK_UPDATE_TIME_OFFSET;
    return _task->DayIndex < DayCount() &&
           GetDayDiffBetween(_time.GetCurrentTimeStamp(), _task->StartTime, zone, begin) >= _task->DayIndex;
}

// Leaves out tasks that this version doesn't know.
std::optional<UserBeginnerTask> TaskManager::UserBeginnerTask() const {
    if (!_task) return std::nullopt;
    if (CheckTaskDayOpen()) {
        ::UserBeginnerTask shown = *_task;
        std::erase_if(shown.TaskList, [this](const BeginnerTaskData& task) { return !RowOf(task); });
        return shown;
    }
    const int day = std::min(_task->DayIndex, DayCount()) - 1;
    return ::UserBeginnerTask{_task->PlayerId, _task->StartTime, day, TaskCountOfDay(day), true};
}

bool TaskManager::CanReceivedReward() const {
    const std::optional<::UserBeginnerTask> shown = UserBeginnerTask();
    if (!shown || shown->Received) return false;
    return shown->FinishedCount >= TaskCountOfDay(shown->DayIndex) ||
           std::ranges::any_of(shown->TaskList, [this](const BeginnerTaskData& task) { return IsFinished(task); });
}

// Waits for other calls first, because they can change the task's place in the list.
Task<std::optional<GeneralReward>> TaskManager::TakeTaskReward(int index) {
    const std::optional<::UserBeginnerTask> shown = UserBeginnerTask();
    if (!shown || size_t(index) >= shown->TaskList.size()) co_return std::nullopt;
    const int taskId = shown->TaskList[size_t(index)].Id;
    co_await _calls.Idle();
    const std::optional<int> place = PlaceOf(taskId);
    if (!place) co_return std::nullopt;
    const auto claimed =
        co_await _calls.Change(Hints::Shown, &TaskClient::TakeTaskRewardAsync, place, _time.GetZoneOffsetSec());
    if (!claimed.Succeeded()) co_return std::nullopt;
    if (!claimed.reply.UserTaskData) {
        _calls.Doubt();
        co_return std::nullopt;
    }
    const int gained = claimed.reply.NewCoin - _assets.Coin();
    _assets.OnCoinChanged(claimed.reply.NewCoin);
    SetUserBeginnerTask(*claimed.reply.UserTaskData);
    _analytics.Track("claim_task_reward", ClaimedTask{taskId, {{"coin", gained}}});
    co_return GeneralReward{{int(MoneyType::Coin)}, {gained}};
}

Task<std::optional<GeneralReward>> TaskManager::TakeDayReward() {
    const int day = _task ? UserBeginnerTask()->DayIndex : 0;
    const auto claimed =
        co_await _calls.Change(Hints::Shown, &TaskClient::TakeDayRewardAsync, _time.GetZoneOffsetSec());
    if (!claimed.Succeeded()) co_return std::nullopt;
    const TakeRewardResult result = claimed.reply.TakeRewardResult.value_or(TakeRewardResult());
    if (!_assets.UnpackAssetChange(result.AssetsChange)) co_return std::nullopt;
    claimed.reply.UserTaskData ? SetUserBeginnerTask(*claimed.reply.UserTaskData) : _calls.Doubt();
    const GeneralReward reward = result.Reward.value_or(GeneralReward());
    _analytics.Track("claim_task_reward", ClaimedTask{(day + 1) * 1000, RewardEntries(_tables, reward)});
    co_return reward;
}

// Can be less than the player's DayIndex, because a newer table may have fewer days.
int TaskManager::DayCount() const { return int(_tables.Get<BeginnerTaskDayConfig>().Rows().size()); }

int TaskManager::TaskCountOfDay(int day) const {
    const BeginnerTaskDayConfig* row = _tables.Get<BeginnerTaskDayConfig>().At(day);
    return row ? row->task_count : 0;
}

const BeginnerTaskConfig* TaskManager::RowOf(const BeginnerTaskData& task) const {
    return _tables.Get<BeginnerTaskConfig>().At(task.Id);
}

bool TaskManager::IsFinished(const BeginnerTaskData& task) const {
    const BeginnerTaskConfig* row = RowOf(task);
    return row && task.Progress >= row->target_progress;
}

std::optional<int> TaskManager::PlaceOf(int taskId) const {
    const auto task = std::ranges::find(_task->TaskList, taskId, &BeginnerTaskData::Id);
    return task == _task->TaskList.end() ? std::nullopt : std::optional(int(task - _task->TaskList.begin()));
}
