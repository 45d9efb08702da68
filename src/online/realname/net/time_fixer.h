#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "engine/time/date_time.h"

class FrameClock;
class KitLog;
class Scope;
class WallClock;

// The time for the playing limits: the server's once it has answered, until then the device's. The server is asked
// every half hour, a minute after a failure, and when the device's clock jumps.
class TimeFixer : public Owner {
public:
    explicit TimeFixer(Scope& app);

    DateTimeOffset Time() const;  // In the device's time zone.

    // Whether the time comes from another machine. The embedded server uses this device's clock, which proves nothing.
    bool IsProven() const;

    // Ends with the first attempt to ask the server. False if that failed.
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
