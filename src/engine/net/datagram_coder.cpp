/*
 * Sends packets in numbered datagrams and makes up for single losses. Encode builds each shard in
 * _datagram and adds it to _sending, and Finish completes the header and sends; after three
 * packets, their sum follows as the parity. Decode passes an arriving packet on at once, then adds
 * its shard to one of eight groups, so that a missing packet can be computed when the parity and
 * the other two are there.
 */
#include "engine/net/datagram_coder.h"

#include <zlib.h>

#include <algorithm>
#include <bit>
#include <stdexcept>

namespace {

constexpr size_t ShardStart = 10;
constexpr uint16_t DataKind = 0xF1, ParityKind = 0xF2;

void WriteNumber(uint8_t* place, uint32_t value, size_t size) {
    for (size_t i = 0; i < size; ++i) place[i] = uint8_t(value >> 8 * i);
}

uint32_t ReadNumber(const uint8_t* place, size_t size) {
    uint32_t value = 0;
    for (size_t i = 0; i < size; ++i) value |= uint32_t(place[i]) << 8 * i;
    return value;
}

uint32_t Checksum(std::span<const uint8_t> datagram) {
    return uint32_t(crc32(0, datagram.data() + 4, uInt(datagram.size() - 4)));
}

// Empty if the size in the first two bytes is invalid.
std::span<const uint8_t> PacketIn(std::span<const uint8_t> shard) {
    // The size counts its own two bytes: a packet of 5 bytes is stored with size 7.
    const size_t size = shard.size() < 2 ? 0 : ReadNumber(shard.data(), 2);
    return size < 2 || size > shard.size() ? std::span<const uint8_t>() : shard.subspan(2, size - 2);
}

}  // namespace

void DatagramCoder::Group::Add(size_t place, std::span<const uint8_t> shard) {
    arrived |= uint8_t(1 << place);
    // Shorter shards act as if filled up with zeros, which leave the sum unchanged.
    size = std::max(size, shard.size());
    for (size_t i = 0; i < shard.size(); ++i) sum[i] ^= shard[i];
}

void DatagramCoder::Encode(std::span<const uint8_t> packet, const Take& send) {
    if (packet.size() > LargestPacket) throw std::length_error("the packet is too long for a datagram");
    uint8_t* shard = _datagram.data() + ShardStart;
    WriteNumber(shard, uint32_t(packet.size() + 2), 2);
    std::ranges::copy(packet, shard + 2);
    _sending.Add(_nextNumber % GroupSize, {shard, packet.size() + 2});
    Finish(packet.size() + 2, DataKind, send);

    // Finish has already raised the number. After the packets 0, 1 and 2 it is 3, so the parity
    // becomes 3 and the next group starts at 4.
    if (_nextNumber % GroupSize != DataInGroup) return;
    std::copy_n(_sending.sum.begin(), _sending.size, shard);
    Finish(_sending.size, ParityKind, send);
    _sending = {};
}

void DatagramCoder::Finish(size_t size, uint16_t kind, const Take& send) {
    const std::span<uint8_t> datagram(_datagram.data(), ShardStart + size);
    WriteNumber(&datagram[4], _nextNumber++, 4);
    WriteNumber(&datagram[8], kind, 2);
    // Written last, because it covers the number and the kind.
    WriteNumber(&datagram[0], Checksum(datagram), 4);
    send(datagram);
}

bool DatagramCoder::Decode(std::span<const uint8_t> datagram, const Take& receive) {
    if (datagram.size() < ShardStart + 2 || datagram.size() > LargestReceived) return false;
    if (ReadNumber(&datagram[0], 4) != Checksum(datagram)) return false;
    const uint32_t number = ReadNumber(&datagram[4], 4);
    const uint32_t kind = ReadNumber(&datagram[8], 2);
    const auto shard = datagram.subspan(ShardStart);
    const size_t place = number % GroupSize;
    if (kind != (place == DataInGroup ? ParityKind : DataKind)) return false;
    if (kind == DataKind) receive(PacketIn(shard));

    const uint32_t index = number / GroupSize;
    Group& group = _receiving[index % _receiving.size()];
    if (group.index != index) {
        if (int32_t(index - group.index) < 0) return true;  // The slot already holds a newer group.
        group = {.index = index};
    }
    // A repeated shard must not be added, since the exclusive-or would cancel the first one out.
    if (group.arrived >> place & 1) return true;
    group.Add(place, shard);
    // Bits 1011, for example, mean that packet 2 is missing. The sum of the parity and packets 0
    // and 1 is then exactly its shard, size included.
    const bool lacksOnePacket = std::popcount(group.arrived) == int(DataInGroup) && group.arrived >> DataInGroup & 1;
    if (lacksOnePacket) receive(PacketIn({group.sum.data(), group.size}));
    return true;
}
