#pragma once

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/task/task.h"

// Tells the backend of the players whom a battle has lost, until it has heard of each. The app has one, so a report
// outlasts the match.
class LostPlayerReports : public Owner {
public:
    explicit LostPlayerReports(Scope& app) : _app(app) {}

    // Follows a battle on the bus on which its cues are raised. Not one that is only played again.
    void ListenToCues(EventBus& cues);

    // Until the next battle begins: it would be left instead.
    Task<> ReportPlayerLostBattleConnection(int64_t playerId);

private:
    Scope& _app;
};
