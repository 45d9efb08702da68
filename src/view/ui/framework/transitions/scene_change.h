#pragma once

#include <string>

class Scope;

// Notices when the scene in which it was begun has given way to the next one, and when that has settled.
class SceneChange {
public:
    void Begin(const Scope& scope);

    // Each is true once. To be asked every frame.
    bool HasHappened(const Scope& scope);
    bool HasSettled(const Scope& scope);

private:
    enum class State { Waiting, Settling, Done };

    State _state = State::Done;
    std::string _startSceneName;
    float _secondsToSettle = 0;
};
