#pragma once

// Not used by the game yet.
// One state at a time, started and ended as it comes and goes. The states belong to the caller that sets them.
class StateContext {
public:
    class State {
    public:
        virtual ~State() = default;

        StateContext* Context = nullptr;  // While it is current.

        virtual bool Request() { return false; }  // True skips an update.
        virtual void Start() {}
        virtual void Update() {}
        virtual void End() {}
    };

    State* GetState() const { return _state; }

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
