#pragma once

#include "engine/base/owner.h"

// Runs once in every frame while it is enabled.
class System : public Owner {
public:
    virtual ~System() = default;

    // Takes effect when the system runs next. A new system is enabled.
    void SetEnabled(bool enabled) { _enabled = enabled; }

    // Runs one frame. Called by the system's group or owner.
    void Run();

    // Stops at once. The next frame starts it again if it is still enabled.
    void Stop();

protected:
    virtual void Started() {}
    virtual void Updated() = 0;
    virtual void Stopped() {}

private:
    bool _enabled = true;
    bool _running = false;
};
