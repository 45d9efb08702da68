#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// Reports players whom a battle has lost, until the backend answers. The app has one, so reports outlast the match.
class LostPlayerReports : public Owner {
public:
    explicit LostPlayerReports(Scope& app) : _app(app) {}

    // Reports the players whom a battle's cues name as lost. Not for replays.
    void ListenToCues(EventBus& cues);

    // Stops when the next battle begins, because the backend would apply the report to that one.
    Task<> ReportPlayerLostBattleConnection(int64_t playerId);

private:
    Scope& _app;
};
