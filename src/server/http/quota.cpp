#include "server/http/quota.h"

#include <algorithm>
#include <utility>

int64_t Quota::Take(const std::string& key, int64_t now, int64_t count) {
    const std::lock_guard lock(_mutex);
    int64_t& allBackAt = TimeOfAll(key, now);
    const int64_t missing = allBackAt - _time + (count - _most) * _timeForOne;
    if (missing > 0) return missing;
    allBackAt += count * _timeForOne;
    return 0;
}

int64_t Quota::TakeAhead(const std::string& key, int64_t now) {
    const std::lock_guard lock(_mutex);
    int64_t& allBackAt = TimeOfAll(key, now);
    allBackAt += _timeForOne;
    return std::max<int64_t>(0, allBackAt - _time - _most * _timeForOne);
}

int64_t& Quota::TimeOfAll(const std::string& key, int64_t now) {
    const int64_t time = PassTimeUntil(now);
    if (_allBackAt.size() > _keysToTidy) {
        std::erase_if(_allBackAt, [&](const auto& entry) { return entry.second <= time; });
        _keysToTidy = 2 * _allBackAt.size() + 1000;
    }
    int64_t& allBackAt = _allBackAt[key];
    allBackAt = std::max(allBackAt, time);
    return allBackAt;
}

void Quota::GiveBack(const std::string& key, int64_t count) {
    const std::lock_guard lock(_mutex);
    if (const auto found = _allBackAt.find(key); found != _allBackAt.end()) found->second -= count * _timeForOne;
}

int64_t Quota::PassTimeUntil(int64_t now) {
    if (now > _latestNow) _time += now - std::exchange(_latestNow, now);
    if (now < _latestNow - _mostOutOfOrder) _latestNow = now;
    return _time;
}
