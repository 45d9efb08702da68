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
struct GameClientEvent;

// On which days the signed-in player has come, and what he has got for it.
class UserAttendanceManager : public Owner {
public:
    explicit UserAttendanceManager(Scope& account);

    // Absent until it was fetched. The fetch also marks the day.
    const std::optional<UserAttendance>& UserAttendanceData() const { return _data; }
    Task<bool> FetchAttendance(Hints hints);
    void SetUserAttendance(UserAttendance attendance);

    bool CanTake(int day) const;  // Counted from 0.
    bool CanTakeAny() const;
    bool StillHoldsAnyOf(const std::vector<int>& items) const;  // In the gifts that were not taken.

    // What it was; nullopt when it could not be taken.
    Task<std::optional<GeneralReward>> TakeAttendance(int day);

    // The menu shows the gifts by itself, but not twice on one day.
    void OnLookedAt();
    bool WasLookedAtToday() const;

private:
    int DayOfWeek() const;  // From 0, a Sunday, to 6.

    Scope& _account;
    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    std::optional<UserAttendance> _data;
};
