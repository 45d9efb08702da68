#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_map>

// Limits how much of something each key may use, such as a caller's address. What was used comes back bit by bit as
// time passes, or when it is given back. A clock that is set back neither locks anybody out nor gives anything back.
// Any thread may ask.
class Quota {
public:
    // `most` at once. One comes back every `timeForOne`: in seconds, or in whatever unit `now` comes. Calls that run at
    // once may tell the time out of order, by `mostOutOfOrder`. Only a clock that was set back goes back further.
    explicit Quota(int64_t most, int64_t timeForOne = 1, int64_t mostOutOfOrder = 60)
        : _most(most), _timeForOne(timeForOne), _mostOutOfOrder(mostOutOfOrder) {}

    // Takes `count` and returns 0. If fewer are left, it takes nothing and returns the time until there are enough.
    // Without `now`, only what is given back comes back.
    int64_t Take(const std::string& key, int64_t now = 0, int64_t count = 1);
    void GiveBack(const std::string& key, int64_t count = 1);

    // Takes one of those to come, if none is left. Returns the time until it is there.
    int64_t TakeAhead(const std::string& key, int64_t now);

private:
    int64_t& TimeOfAll(const std::string& key, int64_t now);
    int64_t PassTimeUntil(int64_t now);

    const int64_t _most, _timeForOne, _mostOutOfOrder;
    std::mutex _mutex;
    int64_t _time = 0, _latestNow = 0;                    // The first never goes back.
    std::unordered_map<std::string, int64_t> _allBackAt;  // By key: when all that was used will be back.
    size_t _keysToTidy = 1000;
};
