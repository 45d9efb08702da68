#pragma once

#include <memory>
#include <vector>

#include "engine/base/owner.h"
#include "engine/routine/routine.h"

class FrameClock;
class Scope;

// Names a routine that was started. Safe to keep: after the end, and without a routine, Stop does nothing.
class StartedRoutine {
public:
    StartedRoutine() = default;

    bool Running() const;
    void Stop() const;  // Where it waits or, called from inside, at its next wait.

private:
    friend class Routines;
    explicit StartedRoutine(std::shared_ptr<RunningRoutine> routine) : _routine(std::move(routine)) {}

    std::shared_ptr<RunningRoutine> _routine;
};

// Runs the routines of the screen. One that throws is logged and ends.
class Routines {
public:
    explicit Routines(const Scope& scope);
    ~Routines();
    Routines(const Routines&) = delete;
    Routines& operator=(const Routines&) = delete;

    // Runs it to its first wait at once, then once a frame until it is through or its owner ends.
    StartedRoutine Start(const Owner& owner, Routine routine);

    // Once a frame.
    void Step();

private:
    const FrameClock& _clock;
    std::vector<std::shared_ptr<RunningRoutine>> _running;
};
