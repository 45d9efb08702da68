#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>

// Hashing a password takes much memory, so calls take turns, in the order in which they came. Anybody can ask for a
// hash: without a limit to those who wait, they would fill all connections.
class HashingQueue {
public:
    static constexpr int MostAtOnce = 4, MostCalls = 32;

    // False at once when it is full. Else it waits for the caller's turn, which he ends with Leave.
    bool Enter() {
        std::unique_lock lock(_mutex);
        if (_entered - _left >= MostCalls) return false;
        const int64_t place = _entered++;
        _oneLeft.wait(lock, [&] { return place < _left + MostAtOnce; });
        return true;
    }

    void Leave() {
        const std::lock_guard lock(_mutex);
        ++_left;
        _oneLeft.notify_all();
    }

private:
    std::mutex _mutex;
    std::condition_variable _oneLeft;
    int64_t _entered = 0, _left = 0;
};
