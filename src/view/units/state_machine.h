#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/ecs/world.h"

// The current state of one figure. All figures of a kind share one StateMachine.
template <typename State>
class StateMachineActor {
public:
    float UpdateInterval = 0.5f;  // The shortest time between two steps, in seconds.

    std::optional<State> GetCurrentState() const { return _state; }
    bool IsRunning() const { return _isRunning; }

    void StartRun() { _isRunning = true; }

    // Lets the next step enter the current state again.
    void EndMachine() { _machineStarted = false; }

    // Stops until the next StartRun, and starts the linked actor.
    void OnEnd() {
        _isRunning = false;
        EndMachine();
        if (_startLinkedActor) _startLinkedActor();
    }

    // When this actor ends, starts the `actor` of the entity's component `Behavior`.
    template <typename Behavior>
    void LinkActor(World& world, Entity entity) {
        _startLinkedActor = [&world, entity] {
            if (Behavior* linked = world.TryGet<Behavior>(entity)) linked->actor.StartRun();
        };
    }

private:
    template <typename, typename>
    friend class StateMachine;

    std::optional<State> _state;
    bool _isRunning = false;
    bool _machineStarted = false;  // The current state has been entered.
    double _lastUpdateTime = -1e9;
    std::function<void()> _startLinkedActor;
};

// A behaviour as states, and the checks that lead from one to the next.
template <typename State, typename Subject>
class StateMachine {
public:
    using Actor = StateMachineActor<State>;

    // Adding a state again changes nothing.
    void AddState(State state, std::function<void(Subject&)> onEnter = {}) {
        _states.try_emplace(state, Entry{std::move(onEnter), {}});
    }

    // Transitions are tried in the order in which they were added.
    // Does nothing if `from` is unknown, `check` is empty or `name` is taken.
    void AddTransitionByState(State from, std::string name, State to, std::function<bool(const Subject&)> check) {
        const auto state = _states.find(from);
        if (state == _states.end() || !check || !_transitionNames.insert(std::move(name)).second) return;
        state->second.transitions.push_back({to, std::move(check)});
    }

    // The actor's first step will enter `start`. Does nothing if `start` was not added as a state.
    void InitStateMachine(Actor& actor, State start) const {
        if (_states.contains(start)) actor._state = start;
    }

    // Call this in each frame. `now` is FrameClock::FixedTime().
    void Update(Actor& actor, Subject& subject, double now) const {
        constexpr double Rounding = 1e-6;
        if (!actor._isRunning || now - actor._lastUpdateTime < actor.UpdateInterval - Rounding) return;
        actor._lastUpdateTime = now;
        UpdateMachineState(actor, subject);
    }

    // Makes one step, with at most one transition.
    void UpdateMachineState(Actor& actor, Subject& subject) const {
        if (!actor._machineStarted && actor._state) ForceChangeState(actor, subject, *actor._state);
        const Entry* current = Find(actor._state);
        if (!current) return;
        for (const auto& [to, check] : current->transitions) {
            if (check(subject)) return ForceChangeState(actor, subject, to);
        }
    }

    void ForceChangeState(Actor& actor, Subject& subject, State state) const {
        actor._state = state;
        actor._machineStarted = true;
        if (const Entry* entered = Find(state); entered && entered->onEnter) entered->onEnter(subject);
    }

private:
    struct Transition {
        State to;
        std::function<bool(const Subject&)> check;
    };
    struct Entry {
        std::function<void(Subject&)> onEnter;
        std::vector<Transition> transitions;
    };

    const Entry* Find(std::optional<State> state) const {
        const auto found = state ? _states.find(*state) : _states.end();
        return found == _states.end() ? nullptr : &found->second;
    }

    std::map<State, Entry> _states;
    std::set<std::string> _transitionNames;
};
