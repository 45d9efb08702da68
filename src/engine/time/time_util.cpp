/*
 * Reduces a time span to one number, either a count of its largest fitting unit or a text with its
 * years.
 */
#include "engine/time/time_util.h"

#include <algorithm>
#include <cmath>

std::pair<TimeUnit, int> TimeUtil::GetTimeMaxUnitFromDay2Minute(TimeSpan span) {
    if (span <= TimeSpan::zero()) return {TimeUnit::Invalid, 0};
    if (const int days = int(span / std::chrono::days(1))) return {TimeUnit::Day, days};
    if (const int hours = int(span / std::chrono::hours(1))) return {TimeUnit::Hour, hours};
    // A span of 30 seconds divides to 0 minutes and is raised to 1.
    return {TimeUnit::Minute, std::max(1, int(span / std::chrono::minutes(1)))};
}

std::string TimeUtil::ToReadableAgeString(TimeSpan span) {
    return std::to_string(std::lround(double(span / std::chrono::days(1)) / 365.25));
}
