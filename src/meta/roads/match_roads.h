#pragma once

#include "engine/base/owner.h"

class Scope;
struct LoadingSceneRequest;

// Leads from the menu or a match to the next match.
class MatchRoads : public Owner {
public:
    explicit MatchRoads(Scope& app);

private:
    void GoToLoading(const LoadingSceneRequest& request);

    Scope& _app;
};
