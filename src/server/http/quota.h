#pragma once

#include <cstdint>
#include <mutex>
#include <string>
#include <unordered_map>

// How much of something may be used under each key, such as a caller's address: so much at once. It comes back bit by
// bit as time passes, or when it is given back. Any thread may ask.
class Quota {
public:
    // One comes back every so many seconds.
    explicit Quota(int64_t most, int64_t secondsForOne = 1) : _most(most), _secondsForOne(secondsForOne) {}

    // Takes so many and gives 0; or takes none, where too few are left, and gives the seconds until there are enough.
    // For what only comes back by GiveBack, the time stays 0.
    int64_t Take(const std::string& key, int64_t now = 0, int64_t count = 1);
    void GiveBack(const std::string& key, int64_t count = 1);

private:
    const int64_t _most, _secondsForOne;
    std::mutex _mutex;
    std::unordered_map<std::string, int64_t> _allBackAt;  // By key: when nothing will be in use any more.
    size_t _keysToTidy = 1000;
};
