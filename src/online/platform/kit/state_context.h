#pragma once

// Not used by the game yet. Starts a state when it is set and ends it when it is replaced.
class StateContext {
public:
    class State {
    public:
        virtual ~State() = default;

        StateContext* Context = nullptr;  // Set while the state is current.

        virtual bool Request() { return false; }  // Return true to skip an update.
        virtual void Start() {}
        virtual void Update() {}
        virtual void End() {}
    };

    State* GetState() const { return _state; }

    // The caller owns the state.
    void SetState(State* state) {
        if (state == _state) return;
        if (State* old = _state) {
            old->End();
            old->Context = nullptr;
        }
        _state = state;
        if (!state) return;
        state->Context = this;
        state->Start();
    }

    void Update() {
        State* state = _state;
        if (state && !state->Request()) state->Update();
    }

private:
    State* _state = nullptr;
};
