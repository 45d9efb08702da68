#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <vector>

#include "engine/random/seeded_random.h"

// A one-way connection with faults. The same seed gives the same faults.
class SimulatedLine {
public:
    struct Faults {
        int lost = 0, doubled = 0, damaged = 0;  // In percent.
        int delay = 0, jitter = 0;               // In milliseconds. The jitter also changes the datagrams' order.
    };

    SimulatedLine(Faults faults, int seed) : _faults(faults), _random(seed) {}

    void SetCut(bool isCut) { _isCut = isCut; }

    void Send(std::span<const uint8_t> datagram, uint32_t now) {
        ++count;
        size += datagram.size();
        if (_isCut || Happens(_faults.lost)) return;
        for (int copies = 1 + Happens(_faults.doubled); copies > 0; --copies) {
            std::vector<uint8_t> copy(datagram.begin(), datagram.end());
            if (Happens(_faults.damaged))
                copy[size_t(_random.Next(0, int(copy.size())))] ^= uint8_t(_random.Next(1, 256));
            const int delay = _faults.delay + (_faults.jitter > 0 ? _random.Next(0, _faults.jitter) : 0);
            _onTheWay.emplace(now + uint32_t(delay), std::move(copy));
        }
    }

    std::optional<std::vector<uint8_t>> Receive(uint32_t now) {
        if (_onTheWay.empty() || _onTheWay.begin()->first > now) return std::nullopt;
        std::vector<uint8_t> datagram = std::move(_onTheWay.begin()->second);
        _onTheWay.erase(_onTheWay.begin());
        return datagram;
    }

    int count = 0;  // The number of datagrams sent.
    size_t size = 0;

private:
    bool Happens(int percent) { return _random.Next(0, 100) < percent; }

    const Faults _faults;
    SeededRandom _random;
    bool _isCut = false;
    std::multimap<uint32_t, std::vector<uint8_t>> _onTheWay;  // The datagrams by their time of arrival.
};
