#include "view/texts/time_texts.h"

#include <fmt/format.h>

#include "sim/core/consts.h"
#include "sim/data/localization.h"

namespace {

struct DurationUnits {
    explicit DurationUnits(int time)
        : days(time / Consts::SecondOneDay),
          hours(time % Consts::SecondOneDay / Consts::SecondOneHour),
          minutes(time % Consts::SecondOneHour / Consts::SecondOneMinute),
          seconds(time % Consts::SecondOneMinute) {}

    int days, hours, minutes, seconds;
};

std::string DurationText(const Localization& texts, std::string_view chinese, int first, int second = 0) {
    return texts.Translate(chinese, {std::to_string(first), std::to_string(second)});
}

std::string LocalTimeText(int64_t unixTimeStamp, const char* format) {
    const std::time_t moment = unixTimeStamp;
    std::tm local;
    tzset();  // The device's time zone may have changed.
    if (!localtime_r(&moment, &local)) return "";
    char text[32];
    return {text, std::strftime(text, sizeof(text), format, &local)};
}

}  // namespace

std::string Miscs::FromSecondToTimeStringFormatDetailed(const Localization& texts, int time) {
    const auto [days, hours, minutes, seconds] = DurationUnits(time);
    if (days > 0) {
        if (hours > 0) return DurationText(texts, "{0}天{1}小时", days, hours);
        return DurationText(texts, minutes > 0 ? "{0}天{1}分钟" : "{0}天", days, minutes);
    }
    if (hours > 0) {
        if (minutes > 0) return DurationText(texts, "{0}小时{1}分钟", hours, minutes);
        return DurationText(texts, seconds > 0 ? "{0}小时{1}秒" : "{0}小时", hours, seconds);
    }
    return FromSecondToTimeStringMinuteFormat(texts, time);
}

std::string Miscs::FromSecondToTimeStringFormatSimple(const Localization& texts, int time) {
    const DurationUnits units(time);
    if (units.days > 0) return DurationText(texts, "{0}天", units.days);
    if (units.hours > 0) return DurationText(texts, "{0}小时", units.hours);
    if (units.minutes > 0) return DurationText(texts, "{0}分钟", units.minutes);
    return DurationText(texts, "{0}秒", time);
}

std::string Miscs::FromSecondToTimeStringMinuteFormat(const Localization& texts, int time) {
    const int minutes = time / Consts::SecondOneMinute, seconds = time % Consts::SecondOneMinute;
    if (minutes < 1) return DurationText(texts, "{0}秒", time);
    return DurationText(texts, seconds > 0 ? "{0}分钟{1}秒" : "{0}分钟", minutes, seconds);
}

std::string Miscs::FromSecondToTimeMinuteCommaFormat(int seconds) {
    return fmt::format("{:02}'{:02}\"", seconds / Consts::SecondOneMinute, seconds % Consts::SecondOneMinute);
}

std::string Miscs::FromSecondToTimeCommaFormat(int seconds) {
    const DurationUnits units(seconds);
    std::string text;
    if (units.days > 0) text += fmt::format("{}d", units.days);
    if (units.hours > 0) text += fmt::format("{}h ", units.hours);
    return text + fmt::format("{}'{:02}\"", units.minutes, units.seconds);
}

std::string Miscs::ToDateTimeString(int64_t unixTimeStamp) { return LocalTimeText(unixTimeStamp, "%Y-%m-%d %H:%M"); }

std::string Miscs::ToDateOnlyString(int64_t unixTimeStamp) { return LocalTimeText(unixTimeStamp, "%Y-%m-%d"); }

int64_t Miscs::ToUnixTimeSeconds(std::tm dateTime, std::optional<std::chrono::minutes> utcOffset) {
    if (utcOffset) return timegm(&dateTime) - std::chrono::seconds(*utcOffset).count();
    dateTime.tm_isdst = -1;  // mktime finds out whether it is summer time.
    return std::mktime(&dateTime);
}
