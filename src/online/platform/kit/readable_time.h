#pragma once

#include <string>
#include <utility>

#include "engine/time/time_util.h"

class Localization;

// Spans of time in the player's language.
namespace TimeUtil {

// What has no word of its own counts as minutes.
std::string GetUnitStr(const Localization& texts, std::pair<TimeUnit, int> amount);
std::string GetTimeMaxUnitFromDay2MinuteStr(const Localization& texts, TimeSpan span);

// Days, hours and rounded minutes; seconds only below a minute.
std::string ToReadableString(const Localization& texts, TimeSpan span);

}  // namespace TimeUtil
