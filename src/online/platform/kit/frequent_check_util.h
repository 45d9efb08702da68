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
    float FreezeTime = 0;         // The length of the first freeze, in seconds.
    float Factorial = 0;          // After too many attempts, the next freeze is this many seconds longer.
    int ThrottleMillSeconds = 0;  // Attempts are counted within windows of this length.
    int CheckLockCount = 0;       // The most attempts allowed in a window.
    int CacheCount = 0;           // The list of attempts is cut to this length when it is over twice as long.
};

// Detects actions that are tried too often. Saves the attempts, but not the rules and freezes.
class FrequentCheckUtil {
public:
    using Times = std::vector<DateTimeOffset>;
    struct Verdict {
        bool tooOften = false;
        float freezeSeconds = 0;
    };

    explicit FrequentCheckUtil(Scope& app);

    // Sets the tag's rule. The next freeze lasts `rule.FreezeTime` seconds.
    void FreshFreezeTime(const std::string& tag, FrequentCheckConfig rule);

    // Counts an attempt. Even an allowed one starts a freeze. Throws if the tag has no rule.
    Verdict CheckFrequent(const std::string& tag);
    float GetFreezeTime(const std::string& tag, bool addFactorial = false);  // Throws if the tag has no rule.

    // Nullopt before the tag's first check.
    std::optional<DateTimeOffset> GetUnFreezeTime(const std::string& tag) const;

    // The times of the tag's attempts, oldest first.
    Times& GetDateCache(const std::string& tag);
    Times& AddDateCache(const std::string& tag, DateTimeOffset time);
    static void ClearDateCache(Times& times, int cacheCount);

    // Returns no times if they can't be read.
    Times LoadCache(const std::string& tag) const;
    void SaveCache(const std::string& tag, const Times& times);

    // Splits times into windows of this length. Always returns at least one window.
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
