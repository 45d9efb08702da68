#pragma once

#include <string>
#include <utility>

#include "engine/time/time_util.h"

class Localization;

namespace TimeUtil {

// TimeUnit::Week and TimeUnit::Invalid are shown as minutes.
std::string GetUnitStr(const Localization& texts, std::pair<TimeUnit, int> amount);
std::string GetTimeMaxUnitFromDay2MinuteStr(const Localization& texts, TimeSpan span);

// Returns days, hours and minutes, or only seconds for less than a minute.
std::string ToReadableString(const Localization& texts, TimeSpan span);

}  // namespace TimeUtil
