#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// Reports players who have lost a battle. Repeats each report until the backend answers, up to 100 times.
class LostPlayerReports : public Owner {
public:
    explicit LostPlayerReports(Scope& app) : _app(app) {}

    // Reports the player of each ON_PLAYER_LOST on this bus. Not for replays.
    void ListenToCues(EventBus& cues);

    // Stops when the player enters another online match, because the report would then count there.
    Task<> ReportPlayerLostBattleConnection(int64_t playerId);

private:
    Scope& _app;
};
