#pragma once

#include "engine/base/owner.h"

class Scope;

// Leads from the menu or a match to the next match: app.Get<MatchRoads>(). Whoever wants one describes it to the
// LoadingManager.
class MatchRoads : public Owner {
public:
    explicit MatchRoads(Scope& app);

private:
    void GoToLoading(bool withTransition);

    Scope& _app;
    bool _isTransiting = false;
};
