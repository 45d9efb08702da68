#pragma once

#include <chrono>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Ticks of 100 nanoseconds. Coarser durations of std::chrono convert to it.
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

// A calendar date and time of day, in any time zone.
using DateTime = std::chrono::local_time<TimeSpan>;

constexpr DateTime MakeDateTime(int year, unsigned month, unsigned day, int hour = 0, int minute = 0, int second = 0) {
    using namespace std::chrono;
    return local_days(std::chrono::year(year) / int(month) / int(day)) + hours(hour) + minutes(minute) +
           seconds(second);
}

// `format` is one of strftime, such as "%Y-%m-%d %H:%M:%S". Names are in English.
std::string FormatDateTime(DateTime time, const char* format);

// A moment, with a UTC offset for its local time. Comparisons ignore the offset.
struct DateTimeOffset {
    std::chrono::sys_time<TimeSpan> utc{MakeDateTime(1, 1, 1).time_since_epoch()};
    std::chrono::minutes offset{0};

    static DateTimeOffset FromUnixSeconds(int64_t seconds);
    static DateTimeOffset FromUnixMilliseconds(int64_t milliseconds);
    int64_t UnixSeconds() const;
    int64_t UnixMilliseconds() const;

    DateTime Local() const { return DateTime(utc.time_since_epoch() + offset); }

    // Reads ISO 8601, such as "2024-05-01T08:30:00.25+08:00". Without an offset, it is UTC.
    static std::optional<DateTimeOffset> Parse(std::string_view text);
    std::string ToString() const;

    DateTimeOffset operator+(TimeSpan span) const { return {utc + span, offset}; }
    DateTimeOffset operator-(TimeSpan span) const { return {utc - span, offset}; }
    TimeSpan operator-(const DateTimeOffset& earlier) const { return utc - earlier.utc; }
    bool operator==(const DateTimeOffset& other) const { return utc == other.utc; }
    auto operator<=>(const DateTimeOffset& other) const { return utc <=> other.utc; }
};
