#pragma once

#include <string>

class Scope;

// Detects when the next scene has replaced the present one, and when it has settled.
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
