#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/progress_messages.h"

class AccountCalls;
class Analytics;
class Configurator;
class GamePaymentManager;
class ServerTimeManager;
enum class Hints;
struct BeginnerTaskConfig;
struct GameClientEvent;

class TaskManager : public Owner {
public:
    explicit TaskManager(Scope& account);

    Task<bool> InitBeginnerTask(Hints hints);
    void SetUserBeginnerTask(::UserBeginnerTask task);

    // The tasks that the player should see. Nullopt until fetched.
    std::optional<::UserBeginnerTask> UserBeginnerTask() const;
    bool CheckTaskDayOpen() const;

    bool CanReceivedReward() const;

    // Both claim a reward and return it, or nullopt if that fails.
    Task<std::optional<GeneralReward>> TakeTaskReward(int index);  // An index in UserBeginnerTask()->TaskList.
    Task<std::optional<GeneralReward>> TakeDayReward();

private:
    int DayCount() const;
    int TaskCountOfDay(int day) const;
    const BeginnerTaskConfig* RowOf(const BeginnerTaskData& task) const;
    bool IsFinished(const BeginnerTaskData& task) const;
    std::optional<int> PlaceOf(int taskId) const;

    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    std::optional<::UserBeginnerTask> _task;
};
