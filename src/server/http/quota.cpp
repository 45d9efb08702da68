#include "server/http/quota.h"

#include <algorithm>

int64_t Quota::Take(const std::string& key, int64_t now, int64_t count) {
    const std::lock_guard lock(_mutex);
    if (_allBackAt.size() > _keysToTidy) {
        std::erase_if(_allBackAt, [&](const auto& entry) { return entry.second <= now; });
        _keysToTidy = 2 * _allBackAt.size() + 1000;
    }

    const int64_t latest = now + _most * _secondsForOne;
    int64_t& allBackAt = _allBackAt[key];
    allBackAt = std::clamp(allBackAt, now, latest);  // The clock may have been set back.
    const int64_t missing = allBackAt + count * _secondsForOne - latest;
    if (missing > 0) return missing;
    allBackAt += count * _secondsForOne;
    return 0;
}

void Quota::GiveBack(const std::string& key, int64_t count) {
    const std::lock_guard lock(_mutex);
    if (const auto found = _allBackAt.find(key); found != _allBackAt.end()) found->second -= count * _secondsForOne;
}
