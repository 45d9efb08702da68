#pragma once

#include <functional>
#include <map>
#include <vector>

// Where one figure stands in a machine that all of its kind share.
template <typename State>
struct StateMachineActor {
    State state{};
    bool machineStarted = false;  // Its first state has been entered.
    double lastUpdateTime = -1e9;
};

// A behaviour as states, and the checks that lead from one to the next. All callbacks are given the `Subject` whose
// machine is stepped.
template <typename State, typename Subject>
class StateMachine {
public:
    static constexpr double UpdateInterval = 0.5;

    void AddState(State state, std::function<void(Subject&)> onEnter) { _states[state].onEnter = std::move(onEnter); }

    // The transitions of a state are tried in the order in which they were added.
    void AddTransitionByState(State from, State to, std::function<bool(const Subject&)> check) {
        _states[from].transitions.push_back({to, std::move(check)});
    }

    // A step, unless the last one was less than the interval ago. It takes one transition at most.
    void UpdateMachineState(StateMachineActor<State>& actor, Subject& subject, double now) const {
        if (now - actor.lastUpdateTime < UpdateInterval) return;
        actor.lastUpdateTime = now;
        if (!actor.machineStarted) ForceChangeState(actor, subject, actor.state);
        for (const auto& [to, check] : _states.at(actor.state).transitions) {
            if (check(subject)) return ForceChangeState(actor, subject, to);
        }
    }

    void ForceChangeState(StateMachineActor<State>& actor, Subject& subject, State state) const {
        actor.state = state;
        actor.machineStarted = true;
        _states.at(state).onEnter(subject);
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

    std::map<State, Entry> _states;
};
