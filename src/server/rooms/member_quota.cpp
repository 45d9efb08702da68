#include "server/rooms/member_quota.h"

#include <ctime>

namespace {

// In bytes. Longer messages and commands cannot use the player's own reserve of thread time.
constexpr size_t LongestOnOwnTime = 4096;

}  // namespace

bool MemberQuota::TakeDatagram(int64_t now) {
    if (!_datagrams.IsLeft(now)) return false;
    _datagrams.Spend(1);
    Allowance& used = _address->datagrams.IsLeft(now) ? _address->datagrams : _ownDatagrams;
    if (!used.IsLeft(now)) return false;
    used.Spend(1);
    return true;
}

bool MemberQuota::HasThreadTime(size_t bytes, int64_t now) {
    return _address->threadTime.IsLeft(now) || (bytes <= LongestOnOwnTime && _ownThreadTime.IsLeft(now));
}

void MemberQuota::SpendThreadTime(int64_t microseconds, int64_t now) {
    (_address->threadTime.IsLeft(now) ? _address->threadTime : _ownThreadTime).Spend(microseconds);
}

int64_t ThreadStopwatch::Now() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1'000'000 + time.tv_nsec / 1000;
}
