#pragma once

#include "engine/base/owner.h"

// Works on a world once in every frame. Its constructor sets it up, its destructor tears it down. It runs while it is
// enabled, whether or not there is anything for it to do.
class System : public Owner {
public:
    virtual ~System() = default;

    // Takes effect at the next frame. A new system is enabled.
    void SetEnabled(bool enabled) { _enabled = enabled; }

    // One frame, called by the group that the system is in, or by the owner of the outermost group.
    void Run();

    // Ends running at once. The next frame starts it again if it is still enabled.
    void Stop();

protected:
    virtual void Started() {}
    virtual void Updated() = 0;
    virtual void Stopped() {}

private:
    bool _enabled = true;
    bool _running = false;
};
