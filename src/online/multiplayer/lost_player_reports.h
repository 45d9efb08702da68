#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// Reports players who have lost a battle. Repeats each report until the backend answers, for about five minutes at
// most.
class LostPlayerReports : public Owner {
public:
    explicit LostPlayerReports(Scope& app) : _app(app) {}

    // From now on, reports each player who loses this battle. Not for replays.
    void ListenToCues(EventBus& cues);

    // Stops when the player enters another room's match, because the backend would apply the report to that one.
    Task<> ReportPlayerLostBattleConnection(int64_t playerId);

private:
    Scope& _app;
};
