#pragma once

#include <chrono>
#include <cstdint>
#include <ctime>
#include <optional>
#include <string>

class Localization;

// Durations, given in seconds, and moments, given in Unix seconds.
namespace Miscs {

// Shows at most two units: "1 d 5 min". Never rounds up.
std::string FromSecondToTimeStringFormatDetailed(const Localization& texts, int time);

// Only the largest unit: "23 h".
std::string FromSecondToTimeStringFormatSimple(const Localization& texts, int time);

// Minutes and seconds, even for hours: "61 min 40 s".
std::string FromSecondToTimeStringMinuteFormat(const Localization& texts, int time);

// The first function turns 90061 seconds into 1501'01", the second into 1d1h 1'01". Neither depends on the language.
std::string FromSecondToTimeMinuteCommaFormat(int seconds);
std::string FromSecondToTimeCommaFormat(int seconds);

// For example "2031-04-09 17:05" or "2031-04-09", in the device's time zone.
std::string ToDateTimeString(int64_t unixTimeStamp);
std::string ToDateOnlyString(int64_t unixTimeStamp);

// Without `utcOffset`, `dateTime` is in the device's time zone.
int64_t ToUnixTimeSeconds(std::tm dateTime, std::optional<std::chrono::minutes> utcOffset = {});

}  // namespace Miscs
