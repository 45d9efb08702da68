#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// Reports players who have lost a battle. Repeats each report until the backend answers, up to 100 times.
class LostPlayerReports : public Owner {
public:
    explicit LostPlayerReports(Scope& app) : _app(app) {}

    // Reports the player of each ON_PLAYER_LOST on this bus. Must not be called for a replay.
    void ListenToCues(EventBus& cues);

    // Stops repeating the report when this device enters another online match, because the backend would apply the
    // report to that match.
    Task<> ReportPlayerLostBattleConnection(int64_t playerId);

private:
    Scope& _app;
};
