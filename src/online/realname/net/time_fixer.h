#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "engine/time/date_time.h"

class FrameClock;
class KitLog;
class Scope;
class WallClock;

// The time for the playing limits. Uses the device's clock until the server has told its time.
class TimeFixer : public Owner {
public:
    explicit TimeFixer(Scope& app);

    DateTimeOffset Time() const;  // In the device's time zone.

    // Whether the time comes from another machine. False with the embedded server, which uses this device's clock.
    bool IsProven() const;

    // Keeps the time up to date from now on. The result tells whether the first request to the server succeeded.
    Task<bool> Start();

private:
    static constexpr double FixLocalTimeIntervalSecond = 1800, AfterAFailure = 60;

    struct Answer {
        DateTimeOffset netTime, localTime;
        double realTime = 0;  // When the answer came.
    };

    Task<> KeepFixed();
    Task<bool> GetNetTime();
    TimeSpan SinceAnswer() const;
    bool HasJumped() const;

    Scope& _app;
    const WallClock& _device;
    const FrameClock& _frames;
    KitLog& _log;
    std::optional<Task<bool>> _firstAnswer;  // Set by Start.
    std::optional<Answer> _answer;
};
