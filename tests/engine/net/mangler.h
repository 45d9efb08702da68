/*
 * Draws random bytes, packets that are partly valid, and damaged copies of messages. All choices
 * come from one seeded generator, so the same seed and the same order of calls give the same bytes
 * again.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <vector>

#include "engine/random/seeded_random.h"

// Makes bytes such as an attacker would send.
class Mangler {
public:
    using Bytes = std::vector<uint8_t>;

    explicit Mangler(int seed) : _random(seed) {}

    Bytes AnyBytes(size_t size) {
        Bytes bytes(size);
        for (uint8_t& byte : bytes) byte = AnyByte();
        return bytes;
    }

    // Some of these packets have a valid KCP header.
    Bytes AnyPacket(uint32_t conversation) {
        Bytes packet = AnyBytes(Below(501));
        if (packet.size() < 24) return packet;
        for (size_t place = 0; place < 4; ++place) packet[place] = uint8_t(conversation >> 8 * place);
        // The KCP commands are 81 to 84, so 80 and 85 lie just outside.
        packet[4] = uint8_t(_random.Next(80, 86));
        // Clearing the upper three bytes leaves a number below 256, which is more likely to be
        // plausible. The next lines do so for two other fields.
        if (OneIn(2)) packet[13] = packet[14] = packet[15] = 0;
        if (OneIn(2)) packet[17] = packet[18] = packet[19] = 0;
        if (OneIn(2)) packet[21] = packet[22] = packet[23] = 0;
        return packet;
    }

    // Damages about half of the messages.
    Bytes Damaged(Bytes message) {
        // Two thirds go on, and 1/4 * 4/5 = 1/5 of these still stay whole, so about 53 % are
        // damaged.
        if (OneIn(3)) return message;
        for (int i = _random.Next(0, 4); i > 0 && !message.empty(); --i)
            message[Below(message.size())] = OneIn(3) ? Pick<uint8_t>({0, 1, 0x7F, 0x80, 0xFF}) : AnyByte();
        if (OneIn(5)) message.resize(Below(message.size() + 50));
        return message;
    }

    bool OneIn(int count) { return _random.Next(0, count) == 0; }
    // No number is below 0, so end must be at least 1.
    size_t Below(size_t end) { return size_t(_random.Next(0, int(end))); }
    template <typename T>
    T Pick(std::initializer_list<T> choices) {
        return choices.begin()[Below(choices.size())];
    }

private:
    uint8_t AnyByte() { return uint8_t(_random.Next(0, 256)); }

    SeededRandom _random;
};
