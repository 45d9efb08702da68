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

// The signed-in player's beginner tasks: some for each day, and a reward for the whole day.
class TaskManager : public Owner {
public:
    explicit TaskManager(Scope& account);

    Task<bool> InitBeginnerTask(Hints hints);
    void SetUserBeginnerTask(::UserBeginnerTask task);

    // As the player is to see it: until the next day opens, the last one stands there as finished. Absent until it was
    // fetched.
    std::optional<::UserBeginnerTask> UserBeginnerTask() const;
    bool CheckTaskDayOpen() const;

    // Whether anything can be claimed now.
    bool CanReceivedReward() const;

    // Whether the day's tasks are all done and some of its rewards wait. A task counts for the day when it is claimed.
    bool AwaitsOnlyClaims() const;

    // What they have brought; nullopt when it could not be claimed. `index` is the task's place in the list above.
    Task<std::optional<GeneralReward>> TakeTaskReward(int index);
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
