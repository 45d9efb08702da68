/*
 * Converts moments from and to Unix time and ISO 8601 text. A moment is kept in UTC, with its
 * offset beside it: Parse subtracts the offset, and ToString adds it again through Local. Parse
 * lets an IsoScanner consume the text from left to right and asks once, at the end, whether
 * everything was valid.
 */
#include "engine/time/date_time.h"

#include <fmt/format.h>

#include <algorithm>
#include <ctime>

namespace {

namespace chrono = std::chrono;

// The years 1 to 9999. FromUnixSeconds clamps to them, because huge numbers would overflow the ticks.
constexpr int64_t EarliestUnixSecond = -62'135'596'800, LatestUnixSecond = 253'402'300'799;

// A failure is remembered and the reading goes on, so results mean nothing until TookAll returns
// true.
class IsoScanner {
public:
    explicit IsoScanner(std::string_view text) : _rest(text) {}

    bool Take(char expected) {
        if (!_rest.starts_with(expected)) return false;
        _rest.remove_prefix(1);
        return true;
    }
    // Takes exactly `digits` digits, then `after` unless it is zero. Digits left to read, a value
    // above `most` or a missing separator count as failures.
    int Number(int digits, int most, char after = '\0') {
        int value = 0;
        for (; digits > 0 && AtDigit(); --digits) value = value * 10 + Digit();
        _failed |= digits > 0 || value > most || (after && !Take(after));
        return value;
    }
    TimeSpan TimeOfDay() {
        TimeSpan time = chrono::hours(Number(2, 23, ':'));
        time += chrono::minutes(Number(2, 59));
        // Seconds may be left out, as in "08:30".
        if (Take(':')) time += chrono::seconds(Number(2, 59));
        if (!Take('.')) return time;
        _failed |= !AtDigit();
        // The first digit is worth 1,000,000 ticks and each further one a tenth of that, so ".25"
        // gives 2,500,000. After seven digits the place is 0, and the rest is read without effect.
        for (TimeSpan place = chrono::milliseconds(100); AtDigit(); place /= 10) time += place * Digit();
        return time;
    }
    chrono::minutes Offset() {
        if (Take('Z') || _rest.empty()) return {};
        const int sign = Take('+') ? 1 : Take('-') ? -1 : 0;
        _failed |= sign == 0;
        const int hours = Number(2, 14);
        Take(':');
        // The sign covers the minutes too: "-03:30" and "-0330" both give -210.
        return chrono::minutes(sign * (hours * 60 + Number(2, 59)));
    }
    bool TookAll() const { return !_failed && _rest.empty(); }

private:
    bool AtDigit() const { return !_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9'; }
    int Digit() {
        const int digit = _rest[0] - '0';
        _rest.remove_prefix(1);
        return digit;
    }

    std::string_view _rest;
    bool _failed = false;
};

}  // namespace

std::string FormatDateTime(DateTime time, const char* format) {
    // Rounds down, because half a second before 1970 belongs to second -1, not to 0.
    const time_t seconds = chrono::floor<chrono::seconds>(time).time_since_epoch().count();
    tm parts{};
    // The time is already local, so it is split as if it were UTC and the time zone of the machine
    // does not shift it.
    gmtime_r(&seconds, &parts);
    char text[128];
    // strftime returns 0 if the result does not fit, which gives an empty string.
    return {text, strftime(text, sizeof text, format, &parts)};
}

DateTimeOffset DateTimeOffset::FromUnixSeconds(int64_t seconds) {
    return {chrono::sys_seconds(chrono::seconds(std::clamp(seconds, EarliestUnixSecond, LatestUnixSecond)))};
}

DateTimeOffset DateTimeOffset::FromUnixMilliseconds(int64_t milliseconds) {
    // Quotient and remainder have the same sign, so negative times add up: -1500 gives -1 s and
    // -500 ms.
    return FromUnixSeconds(milliseconds / 1000) + chrono::milliseconds(milliseconds % 1000);
}

int64_t DateTimeOffset::UnixSeconds() const { return chrono::floor<chrono::seconds>(utc.time_since_epoch()).count(); }

int64_t DateTimeOffset::UnixMilliseconds() const {
    return chrono::floor<chrono::milliseconds>(utc.time_since_epoch()).count();
}

std::optional<DateTimeOffset> DateTimeOffset::Parse(std::string_view text) {
    IsoScanner scanner(text);
    // The declarations run from left to right, which is the order of the parts in the text.
    const int year = scanner.Number(4, 9999, '-'), month = scanner.Number(2, 12, '-'), day = scanner.Number(2, 31);
    const TimeSpan time = scanner.Take('T') || scanner.Take(' ') ? scanner.TimeOfDay() : TimeSpan();
    const chrono::minutes offset = scanner.Offset();
    const chrono::year_month_day date = chrono::year(year) / month / day;
    // ok() refuses days such as February 30. It accepts the year 0, which is excluded here.
    if (!scanner.TookAll() || !date.ok() || year == 0) return std::nullopt;
    // 08:30 at +08:00 is stored as 00:30 UTC.
    return DateTimeOffset{chrono::sys_days(date) + time - offset, offset};
}

std::string DateTimeOffset::ToString() const {
    const DateTime local = Local();
    std::string text = FormatDateTime(local, "%4Y-%m-%dT%H:%M:%S");
    // 2,500,000 ticks become ".2500000" and then ".25". Without a fraction this is skipped, so no
    // bare point is left.
    if (const int64_t ticks = (local - chrono::floor<chrono::seconds>(local)).count()) {
        text += fmt::format(".{:07}", ticks);
        text.erase(text.find_last_not_of('0') + 1);
    }
    // The sign is written apart, since -210 would otherwise put a minus on both hours and minutes.
    const auto minutes = chrono::abs(offset).count();
    return fmt::format("{}{}{:02}:{:02}", text, offset.count() < 0 ? '-' : '+', minutes / 60, minutes % 60);
}
