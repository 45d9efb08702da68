#pragma once

#include <string>

class Scope;

// Tells when the next scene has begun, and when it has been there for a moment.
class SceneChange {
public:
    void Begin(const Scope& scope);

    // Each returns true once. Call them every frame.
    bool HasHappened(const Scope& scope);
    bool HasSettled(const Scope& scope);

private:
    enum class State { Waiting, Settling, Done };

    State _state = State::Done;
    std::string _startSceneName;
    float _secondsToSettle = 0;
};
