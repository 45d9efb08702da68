#include "online/platform/kit/readable_time.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <vector>

#include "sim/data/localization.h"

std::string TimeUtil::GetUnitStr(const Localization& texts, std::pair<TimeUnit, int> amount) {
    static constexpr std::pair<TimeUnit, const char*> Words[] = {
        {TimeUnit::Millsecond, "{0}毫秒"}, {TimeUnit::Second, "{0}秒"}, {TimeUnit::Hour, "{0}小时"},
        {TimeUnit::Day, "{0}日"},          {TimeUnit::Month, "{0}月"},  {TimeUnit::Year, "{0}年"}};
    const char* text = "{0}分钟";
    for (const auto& [unit, word] : Words) {
        if (unit == amount.first) text = word;
    }
    return texts.Translate(text, {std::to_string(amount.second)});
}

std::string TimeUtil::GetTimeMaxUnitFromDay2MinuteStr(const Localization& texts, TimeSpan span) {
    return GetUnitStr(texts, GetTimeMaxUnitFromDay2Minute(span));
}

std::string TimeUtil::ToReadableString(const Localization& texts, TimeSpan span) {
    const int64_t total = span / std::chrono::seconds(1);
    const int64_t days = total / 86400, hours = total / 3600 % 24, minutes = total / 60 % 60, seconds = total % 60;
    std::vector<std::string> parts;
    const auto add = [&](const char* text, int64_t count) {
        parts.push_back(texts.Translate(text, {std::to_string(count)}));
    };
    if (days != 0) add("{0}天", days);
    if (hours != 0) add("{0}小时", hours);
    if (minutes != 0) add("{0}分钟", minutes + (seconds > 30));
    if (parts.empty()) add("{0}秒", seconds);
    return fmt::format("{}", fmt::join(parts, texts.GetLanguage() == Localization::Chinese ? "" : " "));
}
