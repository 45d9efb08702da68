#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/time/date_time.h"

class DataHelper;
class KitLog;
class Scope;
class WallClock;

struct FrequentCheckConfig {
    float FreezeTime = 0;         // In seconds, at first.
    float Factorial = 0;          // What it grows by each time the guard trips.
    int ThrottleMillSeconds = 0;  // The length of a window.
    int CheckLockCount = 0;       // More attempts in one window are too many.
    int CacheCount = 0;           // So many times stay when there are more than twice as many.
};

// Tells when an action, named by its tag, is tried too often. The times of the attempts outlast a restart; rules and
// freezes do not. New code takes ThrottleUtils where that need not be.
class FrequentCheckUtil {
public:
    using Times = std::vector<DateTimeOffset>;
    struct Verdict {
        bool tooOften = false;
        float freezeSeconds = 0;
    };

    explicit FrequentCheckUtil(Scope& app);

    // Sets the tag's rule, and takes back what its freeze time has grown.
    void FreshFreezeTime(const std::string& tag, FrequentCheckConfig rule);

    // Counts an attempt. Also one that passes begins a freeze. These two throw for a tag without a rule.
    Verdict CheckFrequent(const std::string& tag);
    float GetFreezeTime(const std::string& tag, bool addFactorial = false);

    // Nullopt before the tag's first check.
    std::optional<DateTimeOffset> GetUnFreezeTime(const std::string& tag) const;

    // The tag's times, the oldest first, loaded on first use. Changes to them are saved with the next check.
    Times& GetDateCache(const std::string& tag);
    Times& AddDateCache(const std::string& tag, DateTimeOffset time);
    static void ClearDateCache(Times& times, int cacheCount);

    // What cannot be read counts as no times.
    Times LoadCache(const std::string& tag) const;
    void SaveCache(const std::string& tag, const Times& times);

    // Windows that each begin with the first time that did not fit the one before; at least one.
    static std::vector<Times> Throttle(const Times& times, int milliseconds);
    static std::vector<std::vector<int64_t>> Throttle(const std::vector<int64_t>& unixSeconds, int milliseconds);
    static Times TakeLast(const Times& times, int count);

private:
    struct Guard {
        FrequentCheckConfig rule;
        float freezeTime = 0;
        std::optional<DateTimeOffset> unfreezeTime;
    };

    DataHelper& _store;
    KitLog& _log;
    const WallClock& _clock;
    OrderedMap<std::string, Guard> _guards;
    OrderedMap<std::string, Times> _times;
};
