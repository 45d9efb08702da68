/*
 * Passes each packet that the Kcp sends through the coder into datagrams, and each datagram back
 * through the coder into packets for the Kcp.
 */
#include "engine/net/kcp_session.h"

#include <utility>

// The lambda keeps `this`, so the session must stay at one address; the deleted copying ensures
// that.
KcpSession::KcpSession(uint32_t conversation, SendDatagram sendDatagram)
    : _sendDatagram(std::move(sendDatagram)),
      _kcp(conversation, [this](std::span<const uint8_t> packet) { _coder.Encode(packet, _sendDatagram); }) {}

std::optional<uint32_t> KcpSession::ConversationOf(std::span<const uint8_t> datagram) {
    std::optional<uint32_t> conversation;
    DatagramCoder().Decode(datagram, [&](std::span<const uint8_t> packet) {
        if (packet.size() < Kcp::HeaderSize) return;
        // Lowest byte first: 1, 2, 0, 0 gives 1 + 2 * 256 = 513.
        conversation =
            uint32_t(packet[0]) | uint32_t(packet[1]) << 8 | uint32_t(packet[2]) << 16 | uint32_t(packet[3]) << 24;
    });
    return conversation;
}

void KcpSession::Send(std::span<const uint8_t> message, uint32_t now) {
    _kcp.Send(message);
    _kcp.Flush(now);
}

bool KcpSession::Receive(std::span<const uint8_t> datagram, uint32_t now) {
    const bool isWhole = _coder.Decode(datagram, [&](std::span<const uint8_t> packet) { _kcp.Receive(packet, now); });
    if (isWhole) _kcp.Flush(now);
    return isWhole;
}
