#pragma once

#include "engine/net/datagram_coder.h"
#include "engine/net/kcp.h"

// Delivers whole messages, once and in order, over datagrams that may be lost or damaged.
class KcpSession {
public:
    static constexpr size_t LargestMessage = Kcp::LargestMessage;
    static constexpr int UpdateInterval = 40;  // In milliseconds, like all times here.

    using SendDatagram = DatagramCoder::Take;

    KcpSession(uint32_t conversation, SendDatagram sendDatagram);
    KcpSession(const KcpSession&) = delete;
    KcpSession& operator=(const KcpSession&) = delete;

    // The conversation number in a datagram. Nullopt if the datagram is damaged or has no such number.
    static std::optional<uint32_t> ConversationOf(std::span<const uint8_t> datagram);

    // Sends as much as possible at once, and the rest later. Throws if the message is longer than LargestMessage.
    void Send(std::span<const uint8_t> message, uint32_t now);

    // Takes a datagram from the peer, and sends any confirmations at once. False if the datagram is damaged.
    bool Receive(std::span<const uint8_t> datagram, uint32_t now);
    std::optional<std::vector<uint8_t>> NextMessage() { return _kcp.NextMessage(); }
    std::optional<size_t> NextSize() const { return _kcp.NextSize(); }

    // Resends what seems to be lost. Call it at least every UpdateInterval.
    void Update(uint32_t now) { _kcp.Flush(now); }

    // The length of the send queue, in segments. They stay in it at least until the peer confirms them.
    size_t Unconfirmed() const { return _kcp.Unconfirmed(); }

private:
    const SendDatagram _sendDatagram;
    DatagramCoder _coder;
    Kcp _kcp;
};
