#pragma once

#include <condition_variable>
#include <mutex>
#include <string>

#include "server/http/quota.h"

// Calls take turns to hash passwords, because a hash takes much memory. The number of waiting calls is limited, in
// total and for each address, so that a stranger can neither fill all connections nor keep the others out.
class HashingQueue {
public:
    static constexpr int MostAtOnce = 4, MostAtOnceOfACaller = 2;
    static constexpr int MostCalls = 64, MostCallsOfACaller = 16;

    // Returns false at once if the queue is full, or the caller's share of it. Otherwise it waits for the call's turn,
    // which ends with Leave.
    bool Enter(const std::string& caller) {
        std::unique_lock lock(_mutex);
        if (_calls == MostCalls || _placesOf.Take(caller) > 0) return false;
        ++_calls;
        _oneLeft.wait(lock, [&] { return _turns < MostAtOnce && _turnsOf.Take(caller) == 0; });
        ++_turns;
        return true;
    }

    void Leave(const std::string& caller) {
        const std::lock_guard lock(_mutex);
        _placesOf.GiveBack(caller);
        _turnsOf.GiveBack(caller);
        --_calls;
        --_turns;
        _oneLeft.notify_all();
    }

private:
    std::mutex _mutex;
    std::condition_variable _oneLeft;
    int _calls = 0, _turns = 0;
    Quota _placesOf{MostCallsOfACaller}, _turnsOf{MostAtOnceOfACaller};
};
