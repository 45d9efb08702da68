#pragma once

#include <cstddef>

#include "server/rooms/allowance.h"

// The quotas that all members behind one IP address share.
struct AddressQuota {
    Allowance datagrams{10'000, 5'000};     // In both directions. 100 players need 4,000 a second.
    Allowance threadTime{30'000, 100'000};  // Microseconds of the server's thread, which plays all matches.
};

// A player's quotas on the room server. He first uses the quota of his IP address, and then a reserve of his own.
class MemberQuota {
public:
    void SetAddress(AddressQuota& address) { _address = &address; }

    // Counts a datagram against the quotas. False if the datagram must be dropped.
    bool TakeDatagram(int64_t now);

    // Whether the server has time for a message or command of this size from the player.
    bool HasThreadTime(size_t bytes, int64_t now);
    void SpendThreadTime(int64_t microseconds, int64_t now);

    size_t commandBytes = 0;  // Counts towards RoomServerSettings::mostCommands.

private:
    AddressQuota* _address = nullptr;
    Allowance _datagrams{4000, 1000};      // Every datagram of the player counts towards this quota.
    Allowance _ownDatagrams{500, 60};      // A game needs 40 a second.
    Allowance _ownThreadTime{1000, 1000};  // In microseconds. A game needs 100 a second.
};

// Measures the CPU time of this thread.
class ThreadStopwatch {
public:
    int64_t Microseconds() const { return Now() - _begin; }

private:
    static int64_t Now();

    int64_t _begin = Now();
};
