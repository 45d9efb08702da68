#pragma once

#include <atomic>
#include <chrono>

#include "engine/time/date_time.h"

// The device's calendar clock. Callable from every thread.
// It may run backwards: measure durations with a TimeSource.
class WallClock {
public:
    virtual ~WallClock() = default;

    virtual DateTimeOffset UtcNow() const;
    DateTimeOffset Now() const { return InZone(UtcNow()); }

    // The same moment, with the offset of the device's zone at that moment.
    DateTimeOffset InZone(DateTimeOffset moment) const { return {moment.utc, OffsetAt(moment)}; }

    // The moment at which the device's clock shows `local`.
    DateTimeOffset FromLocal(DateTime local) const;

protected:
    virtual std::chrono::minutes OffsetAt(DateTimeOffset moment) const;
};

// A calendar clock that only moves when told, and keeps the UTC offset of its first time.
class ManualWallClock : public WallClock {
public:
    explicit ManualWallClock(DateTimeOffset now = DateTimeOffset::FromUnixSeconds(1'700'000'000))
        : _now(now.utc), _offset(now.offset) {}

    DateTimeOffset UtcNow() const override { return {_now.load()}; }
    void Set(DateTimeOffset now) { _now = now.utc; }
    void Advance(TimeSpan span) { Set(UtcNow() + span); }

protected:
    std::chrono::minutes OffsetAt(DateTimeOffset) const override { return _offset; }

private:
    std::atomic<std::chrono::sys_time<TimeSpan>> _now;
    std::chrono::minutes _offset;
};
