#pragma once

#include "engine/base/owner.h"

// Works on a world once in every frame while it is enabled. Its constructor sets it up, its destructor cleans up.
class System : public Owner {
public:
    virtual ~System() = default;

    // Takes effect when the system runs next. A new system is enabled.
    void SetEnabled(bool enabled) { _enabled = enabled; }

    // Runs one frame. Called by the group of the system, or by the owner of the outermost group.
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
