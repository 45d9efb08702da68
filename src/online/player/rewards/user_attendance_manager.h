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

// The signed-in player's first seven days of play, and the gifts that he has taken for them.
class UserAttendanceManager : public Owner {
public:
    explicit UserAttendanceManager(Scope& account);

    // Nullopt until it is fetched. Fetching it marks today as attended.
    const std::optional<UserAttendance>& UserAttendanceData() const { return _data; }
    Task<bool> FetchAttendance(Hints hints);
    void SetUserAttendance(UserAttendance attendance);

    bool CanTake(int day) const;  // `day` counts from 0.
    bool CanTakeAny() const;
    bool StillHoldsAnyOf(const std::vector<int>& items) const;  // Whether a gift not yet taken has one of `items`.

    // Returns the gift, or nullopt if it can't be taken.
    Task<std::optional<GeneralReward>> TakeAttendance(int day);

    void OnLookedAt();  // Call it when the player sees the gifts.
    bool WasLookedAtToday() const;

private:
    int DayOfWeek() const;  // 0 is Sunday.

    Scope& _account;
    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    std::optional<UserAttendance> _data;
};
