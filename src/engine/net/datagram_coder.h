#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>

// Wraps packets into datagrams with a checksum. A parity after every three packets can restore one of them.
//
//     4 bytes   CRC-32 of everything after it
//     4         the datagram's number; parities are numbered, too
//     2         0xF1 for data, 0xF2 for parity
//     2         data only: the packet's size + 2
//     the rest  the packet; in a parity, the exclusive-or of the three packets and their sizes
//
// All numbers are little-endian.
class DatagramCoder {
public:
    static constexpr size_t LargestDatagram = 512;
    static constexpr size_t LargestPacket = LargestDatagram - 12;
    static constexpr size_t LargestReceived = 1500;  // The peer may send larger datagrams than this end.

    using Take = std::function<void(std::span<const uint8_t> bytes)>;

    void Encode(std::span<const uint8_t> packet, const Take& send);

    // Passes the packet in the datagram to `receive`, and also a lost packet if it can be restored now.
    // False if the datagram is damaged.
    bool Decode(std::span<const uint8_t> datagram, const Take& receive);

private:
    static constexpr size_t DataInGroup = 3, GroupSize = 4;

    // Adds up three packets and their parity, so that a lost packet can be restored.
    struct Group {
        uint32_t index = 0;
        uint8_t arrived = 0;  // One bit for each packet and the parity.
        size_t size = 0;
        std::array<uint8_t, LargestReceived> sum{};  // The exclusive-or of the packets and the parity that arrived.

        void Add(size_t place, std::span<const uint8_t> shard);
    };

    void Finish(size_t size, uint16_t kind, const Take& send);

    std::array<uint8_t, LargestDatagram> _datagram{};
    uint32_t _nextNumber = 0;
    Group _sending;
    std::array<Group, 8> _receiving;
};
