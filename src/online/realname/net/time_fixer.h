#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "engine/time/date_time.h"

class FrameClock;
class KitLog;
class Scope;
class WallClock;

// The time for the limits of play. From Start on it is the server's, carried on by a clock that the player cannot set;
// before the first answer it is the device's. The server is asked every half hour, and whenever the device's clock has
// jumped: it was set, or the machine has slept.
class TimeFixer : public Owner {
public:
    explicit TimeFixer(Scope& app);

    DateTimeOffset Time() const;  // With the device's zone.

    // A server on another machine has told the time. The embedded one shares the device's clock and proves nothing.
    bool IsProven() const;

    // Done when the server has answered for the first time, or has failed to: then the answer is false.
    Task<bool> Start();

private:
    static constexpr double FixLocalTimeIntervalSecond = 1800, AfterAFailure = 60;

    struct Answer {
        DateTimeOffset netTime, localTime;
        double realTime = 0;  // When it came.
    };

    Task<> KeepFixed();
    Task<bool> GetNetTime();
    TimeSpan SinceAnswer() const;
    bool HasJumped() const;

    Scope& _app;
    const WallClock& _device;
    const FrameClock& _frames;
    KitLog& _log;
    std::optional<Task<bool>> _firstAnswer;  // From Start on.
    std::optional<Answer> _answer;
};
