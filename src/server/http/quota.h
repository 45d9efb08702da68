#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_map>

// A separate quota for each key, such as a caller's address. Thread-safe.
class Quota {
public:
    // A key can use `most` at once, and gets one back every `timeForOne`, in the unit of `now`. Calls may pass `now`
    // out of order by up to `mostOutOfOrder`.
    explicit Quota(int64_t most, int64_t timeForOne = 1, int64_t mostOutOfOrder = 60)
        : _most(most), _timeForOne(timeForOne), _mostOutOfOrder(mostOutOfOrder) {}

    // Takes `count` from the key's quota and returns 0. If less is left, takes nothing and returns the time until there
    // is enough. Without `now`, only GiveBack restores the quota.
    int64_t Take(const std::string& key, int64_t now = 0, int64_t count = 1);
    void GiveBack(const std::string& key, int64_t count = 1);

    // Takes one from the key's quota, even if none is left. Returns the time until it is available, or 0.
    int64_t TakeAhead(const std::string& key, int64_t now);

private:
    int64_t& TimeOfAll(const std::string& key, int64_t now);
    int64_t PassTimeUntil(int64_t now);

    const int64_t _most, _timeForOne, _mostOutOfOrder;
    std::mutex _mutex;
    int64_t _time = 0, _latestNow = 0;                    // `_time` never goes back.
    std::unordered_map<std::string, int64_t> _allBackAt;  // By key: the time at which the whole quota is back.
    size_t _keysToTidy = 1000;
};
