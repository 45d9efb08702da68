#pragma once

#include "engine/net/datagram_coder.h"
#include "engine/net/kcp.h"

// Whole messages, each once and in their order, over datagrams that may be lost, doubled, reordered or damaged. Made of
// bytes and times alone, so a session runs over a socket as over a simulated line.
class KcpSession {
public:
    static constexpr size_t LargestMessage = Kcp::LargestMessage;
    static constexpr int UpdateInterval = 40;  // In milliseconds, like all times here.

    using SendDatagram = DatagramCoder::Take;

    KcpSession(uint32_t conversation, SendDatagram sendDatagram);
    KcpSession(const KcpSession&) = delete;
    KcpSession& operator=(const KcpSession&) = delete;

    // The conversation that a datagram asks to begin; nullopt for any other datagram.
    static std::optional<uint32_t> ConversationOf(std::span<const uint8_t> datagram);

    // At once. Throws std::length_error for more than LargestMessage.
    void Send(std::span<const uint8_t> message, uint32_t now);

    // Confirms at once what came. False for a damaged datagram.
    bool Receive(std::span<const uint8_t> datagram, uint32_t now);
    std::optional<std::vector<uint8_t>> NextMessage() { return _kcp.NextMessage(); }
    std::optional<size_t> NextSize() const { return _kcp.NextSize(); }

    // At least every UpdateInterval: sends again what seems to be lost.
    void Update(uint32_t now) { _kcp.Flush(now); }

    // Segments on their way or still waiting. It grows while the peer is silent.
    size_t Unconfirmed() const { return _kcp.Unconfirmed(); }

private:
    const SendDatagram _sendDatagram;
    DatagramCoder _coder;
    Kcp _kcp;
};
