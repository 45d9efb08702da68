#pragma once

#include <cstddef>

#include "server/rooms/allowance.h"

// The quotas that all members behind one IP address share.
struct AddressQuota {
    Allowance datagrams{10'000, 5'000};     // In both directions. 100 players need 4,000 a second.
    Allowance threadTime{30'000, 100'000};  // Microseconds of the server's thread, which plays all matches.
};

// A player's quotas on the room server, for all his matches together. He shares the quota of his address. When that is
// used up, he has a reserve of his own, which is enough to play.
class MemberQuota {
public:
    void SetAddress(AddressQuota& address) { _address = &address; }

    // Takes a datagram from the quotas. False if it must be dropped.
    bool TakeDatagram(int64_t now);

    // Whether there is time for the player's next message or command, which has this size.
    bool HasThreadTime(size_t bytes, int64_t now);
    void SpendThreadTime(int64_t microseconds, int64_t now);

    size_t commandBytes = 0;  // The size of his commands that his matches keep.

private:
    AddressQuota* _address = nullptr;
    Allowance _datagrams{4000, 1000};      // Far more than a game needs, even when it catches up.
    Allowance _ownDatagrams{500, 60};      // A game needs 40 a second.
    Allowance _ownThreadTime{1000, 1000};  // A game needs a tenth. An interrupt can use up most of the rest.
};

// Measures the CPU time of this thread.
class ThreadStopwatch {
public:
    int64_t Microseconds() const { return Now() - _begin; }

private:
    static int64_t Now();

    int64_t _begin = Now();
};
