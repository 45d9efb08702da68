#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Whoever's account ends goes back to the sign-in, wherever he is then. The app has one.
class SignInRoad : public Owner {
public:
    explicit SignInRoad(Scope& app);

    // The start scene then begins with that step.
    bool IsWayBack() const { return _isWayBack; }

private:
    Task<> GoBack();

    Scope& _app;
    bool _isWayBack = false;
};
