#pragma once

#include <memory>
#include <vector>

#include "engine/base/owner.h"
#include "engine/routine/routine.h"

class FrameClock;
class Scope;

// A handle to a started routine. Stop does nothing if the routine has ended or the handle is empty.
class StartedRoutine {
public:
    StartedRoutine() = default;

    bool Running() const;
    void Stop() const;  // Ends the routine where it waits. A routine that stops itself ends at its next wait.

private:
    friend class Routines;
    explicit StartedRoutine(std::shared_ptr<RunningRoutine> routine) : _routine(std::move(routine)) {}

    std::shared_ptr<RunningRoutine> _routine;
};

// Runs routines, frame by frame. A routine that throws is logged and ends.
class Routines {
public:
    explicit Routines(const Scope& scope);
    ~Routines();
    Routines(const Routines&) = delete;
    Routines& operator=(const Routines&) = delete;

    // Runs `routine` to its first wait at once. Step ends the routine if `owner` has ended.
    StartedRoutine Start(const Owner& owner, Routine routine);

    void Step();

private:
    const FrameClock& _clock;
    std::vector<std::shared_ptr<RunningRoutine>> _running;
};
