#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>

// Wraps packets into datagrams that show damage, and sends after every third a parity of the three, from which the
// other end works out one that was lost.
//
//     4 bytes   CRC-32 of all that follows
//     4, 2      number of the datagram, which counts all; 0xF1 data or 0xF2 parity
//     2         data only: the packet's size + 2
//     the rest  the packet; the parity is the exclusive-or of the three, from their sizes on
//
// All numbers begin with their lowest byte.
class DatagramCoder {
public:
    static constexpr size_t LargestDatagram = 512;
    static constexpr size_t LargestPacket = LargestDatagram - 12;

    using Take = std::function<void(std::span<const uint8_t> bytes)>;

    // Gives the datagram, and after every third its parity.
    void Encode(std::span<const uint8_t> packet, const Take& send);

    // Gives the packet, if it is whole, and one that was lost before it. False for a damaged datagram.
    bool Decode(std::span<const uint8_t> datagram, const Take& receive);

private:
    static constexpr size_t DataInGroup = 3, GroupSize = 4;

    // What has come of three packets and their parity. Where one is missing, it is the sum of the others.
    struct Group {
        uint32_t index = 0;
        uint8_t arrived = 0;  // A bit for each place.
        size_t size = 0;
        std::array<uint8_t, LargestPacket + 2> sum{};

        void Add(size_t place, std::span<const uint8_t> shard);
    };

    void Finish(size_t size, uint16_t kind, const Take& send);

    std::array<uint8_t, LargestDatagram> _datagram{};
    uint32_t _nextNumber = 0;
    Group _sending;
    std::array<Group, 8> _receiving;
};
