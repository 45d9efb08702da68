#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Returns to the start scene when the player signs out or changes his account. A match that plays itself goes on.
class SignInRoad : public Owner {
public:
    explicit SignInRoad(Scope& app);

    // True once the player was returned to the start scene. The start-up steps then begin with the sign-in.
    bool IsWayBack() const { return _isWayBack; }

private:
    Task<> GoBack();

    Scope& _app;
    bool _isWayBack = false;
};
