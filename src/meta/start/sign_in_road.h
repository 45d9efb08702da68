#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Takes the player back to the sign-in when his account ends, except from a match that plays itself.
class SignInRoad : public Owner {
public:
    explicit SignInRoad(Scope& app);

    // True once the player was taken back. The start scene then begins with the sign-in.
    bool IsWayBack() const { return _isWayBack; }

private:
    Task<> GoBack();

    Scope& _app;
    bool _isWayBack = false;
};
