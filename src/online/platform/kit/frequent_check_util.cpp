#include "online/platform/kit/frequent_check_util.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/time/wall_clock.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"

namespace {

std::string AttemptsKey(const std::string& tag) { return "FrequentCheckCache_" + tag; }

std::string AttemptTexts(const FrequentCheckUtil::Times& times, std::string_view separator) {
    std::vector<std::string> texts;
    for (const DateTimeOffset& time : times) texts.push_back(FormatDateTime(time.Local(), "%-m/%-d/%Y %-I:%M:%S %p"));
    return fmt::format("{}", fmt::join(texts, separator));
}

}  // namespace

FrequentCheckUtil::FrequentCheckUtil(Scope& app)
    : _store(app.Get<DataHelper>()), _log(app.Get<KitLog>()), _clock(app.Get<WallClock>()) {}

void FrequentCheckUtil::FreshFreezeTime(const std::string& tag, FrequentCheckConfig rule) {
    Guard& guard = _guards[tag];
    guard.rule = rule;
    guard.freezeTime = rule.FreezeTime;
}

FrequentCheckUtil::Verdict FrequentCheckUtil::CheckFrequent(const std::string& tag) {
    Guard& guard = _guards.At(tag);
    const DateTimeOffset now = _clock.Now();
    Times& times = AddDateCache(tag, now);
    ClearDateCache(times, guard.rule.CacheCount);

    std::vector<int> sizes;
    for (const Times& window : Throttle(times, guard.rule.ThrottleMillSeconds)) sizes.push_back(int(window.size()));
    _log.Log(fmt::format("{} throttleData is {}", tag, fmt::join(sizes, " ")));
    const bool tooOften = std::ranges::max(sizes) > guard.rule.CheckLockCount;
    if (tooOften) {
        times = TakeLast(times, guard.rule.CheckLockCount);
        _log.Log(fmt::format("{} saveData is {}", tag, AttemptTexts(times, " ")));
    }
    SaveCache(tag, times);

    const float freeze = GetFreezeTime(tag, tooOften);
    guard.unfreezeTime = now + std::chrono::round<std::chrono::milliseconds>(std::chrono::duration<double>(freeze));
    return {tooOften, tooOften ? freeze : 0};
}

float FrequentCheckUtil::GetFreezeTime(const std::string& tag, bool addFactorial) {
    Guard& guard = _guards.At(tag);
    const float current = guard.freezeTime;
    if (addFactorial) guard.freezeTime += guard.rule.Factorial;
    return current;
}

std::optional<DateTimeOffset> FrequentCheckUtil::GetUnFreezeTime(const std::string& tag) const {
    return _guards.GetValueOrDefault(tag).unfreezeTime;
}

FrequentCheckUtil::Times& FrequentCheckUtil::GetDateCache(const std::string& tag) {
    if (!_times.ContainsKey(tag)) _times.TryAdd(tag, LoadCache(tag));
    return _times.At(tag);
}

FrequentCheckUtil::Times& FrequentCheckUtil::AddDateCache(const std::string& tag, DateTimeOffset time) {
    Times& times = GetDateCache(tag);
    times.push_back(time);
    _log.Log(fmt::format("clickData  {}, add value is-{}", AttemptTexts(times, ","), AttemptTexts({time}, "")));
    return times;
}

void FrequentCheckUtil::ClearDateCache(Times& times, int cacheCount) {
    if (std::ssize(times) > 2 * int64_t(cacheCount)) times = TakeLast(times, cacheCount);
}

FrequentCheckUtil::Times FrequentCheckUtil::LoadCache(const std::string& tag) const {
    const std::string json = _store.GetString(AttemptsKey(tag));
    _log.Log(fmt::format("{} cache is {}", tag, json));
    try {
        return JsonHelper::ParseJson<Times>(json, tag).value_or(Times());
    } catch (const JsonError& error) {
        _log.LogWarning(error.what());
        return {};
    }
}

void FrequentCheckUtil::SaveCache(const std::string& tag, const Times& times) {
    _store.SetString(AttemptsKey(tag), JsonHelper::ToJson(times));
}

std::vector<FrequentCheckUtil::Times> FrequentCheckUtil::Throttle(const Times& times, int milliseconds) {
    std::vector<Times> windows(1);
    for (const DateTimeOffset& time : times) {
        const Times& open = windows.back();
        if (!open.empty() && time - open.front() > std::chrono::milliseconds(milliseconds)) windows.emplace_back();
        windows.back().push_back(time);
    }
    return windows;
}

std::vector<std::vector<int64_t>> FrequentCheckUtil::Throttle(const std::vector<int64_t>& unixSeconds,
                                                              int milliseconds) {
    Times times;
    for (const int64_t second : unixSeconds) times.push_back(DateTimeOffset::FromUnixSeconds(second));
    std::vector<std::vector<int64_t>> windows;
    for (const Times& window : Throttle(times, milliseconds)) {
        windows.emplace_back();
        for (const DateTimeOffset& time : window) windows.back().push_back(time.UnixSeconds());
    }
    return windows;
}

FrequentCheckUtil::Times FrequentCheckUtil::TakeLast(const Times& times, int count) {
    return {times.end() - std::clamp(count, 0, int(times.size())), times.end()};
}
