#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <utility>

#include "engine/time/wall_clock.h"

enum class TimeUnit { Invalid, Millsecond, Second, Minute, Hour, Day, Week, Month, Year };

// Calendar arithmetic.
namespace TimeUtil {

inline constexpr DateTime StartDay = MakeDateTime(2000, 1, 1);

// Converts a local time to Unix seconds. Rounds toward 1970.
inline int64_t Unix(const WallClock& clock, DateTime local) {
    return std::chrono::duration_cast<std::chrono::seconds>(clock.FromLocal(local).utc.time_since_epoch()).count();
}
inline DateTime ToDateTime(const WallClock& clock, int64_t unixSeconds) {
    return clock.InZone(DateTimeOffset::FromUnixSeconds(unixSeconds)).Local();
}

// These convert between a time and the number of whole days since StartDay.
constexpr DateTime Add2000_01_01Day(int dayIndex) { return StartDay + std::chrono::days(dayIndex); }
constexpr int Subtract2000_01_01Day(DateTime time) { return int((time - StartDay) / std::chrono::days(1)); }
inline int Subtract2000_01_01Day(const WallClock& clock, int64_t unixSeconds) {
    return Subtract2000_01_01Day(ToDateTime(clock, unixSeconds));
}

constexpr DateTime StartOfDay(DateTime time) { return std::chrono::floor<std::chrono::days>(time); }
constexpr DateTime EndOfDay(DateTime time) { return StartOfDay(time) + std::chrono::days(1) - TimeSpan(1); }

// From 22:00 to before 8:00.
constexpr bool AtNight(DateTime time) {
    const auto hour = (time - StartOfDay(time)) / std::chrono::hours(1);
    return hour >= 22 || hour < 8;
}

// Converts a span to whole days, or to hours if it is less than a day, or to minutes if it is less than an hour.
// The result is at least one minute. For a span of 0 or less, the unit is Invalid.
std::pair<TimeUnit, int> GetTimeMaxUnitFromDay2Minute(TimeSpan span);

// The span in years, rounded to the nearest.
std::string ToReadableAgeString(TimeSpan span);

}  // namespace TimeUtil
