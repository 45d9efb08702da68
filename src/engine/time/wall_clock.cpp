#include "engine/time/wall_clock.h"

#include <ctime>

DateTimeOffset WallClock::UtcNow() const { return {std::chrono::floor<TimeSpan>(std::chrono::system_clock::now())}; }

DateTimeOffset WallClock::FromLocal(DateTime local) const {
    const DateTimeOffset asIfUtc{std::chrono::sys_time<TimeSpan>(local.time_since_epoch())};
    const DateTimeOffset guess = asIfUtc - OffsetAt(asIfUtc);  // May be an hour off when summer time begins or ends.
    return InZone(asIfUtc - OffsetAt(guess));
}

std::chrono::minutes WallClock::OffsetAt(DateTimeOffset moment) const {
    const time_t seconds = moment.UnixSeconds();
    tm parts{};
    tzset();  // The device may have travelled, and localtime_r reads the zone only once.
    localtime_r(&seconds, &parts);
    return std::chrono::minutes(parts.tm_gmtoff / 60);
}
