#pragma once

#include <condition_variable>
#include <mutex>
#include <string>

#include "server/http/quota.h"

// Calls take turns to hash passwords, because a hash takes much memory.
class HashingQueue {
public:
    static constexpr int MostAtOnce = 4, MostAtOnceOfACaller = 2;
    static constexpr int MostCalls = 64, MostCallsOfACaller = 16;

    // Waits for a turn, which ends with Leave. Returns false at once if the queue or the caller's share of it is full.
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
