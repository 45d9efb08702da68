#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <span>
#include <vector>

// Delivers whole messages, once and in order, over unreliable packets. Times are in milliseconds.
class Kcp {
public:
    static constexpr size_t HeaderSize = 24;
    static constexpr size_t LargestPacket = 500;
    static constexpr size_t MostSegments = 255;  // In one message.
    static constexpr size_t LargestMessage = MostSegments * (LargestPacket - HeaderSize);

    using SendPacket = std::function<void(std::span<const uint8_t> packet)>;

    Kcp(uint32_t conversation, SendPacket sendPacket)
        : _conversation(conversation), _sendPacket(std::move(sendPacket)) {}

    // Queues a message for Flush. Throws std::length_error if it is longer than LargestMessage.
    void Send(std::span<const uint8_t> message);

    // Takes a packet from the peer. Does not throw if it is malformed.
    void Receive(std::span<const uint8_t> packet, uint32_t now);

    // Removes the next message and returns it. Nullopt until it is complete.
    std::optional<std::vector<uint8_t>> NextMessage();
    // The size of the next message in bytes. Nullopt until it is complete.
    std::optional<size_t> NextSize() const;

    // Sends new segments and outstanding confirmations, and resends segments that seem to be lost.
    void Flush(uint32_t now);

    // The length of the send queue, in segments. Confirmed segments stay until all earlier ones are confirmed.
    size_t Unconfirmed() const { return _waiting.size() + _sent.size(); }

private:
    enum Command : uint8_t { Push = 81, Acknowledge, AskWindow, TellWindow };

    struct Header {
        uint32_t conversation;
        uint8_t command;
        uint8_t followers;  // How many segments of the same message follow.
        uint16_t window;
        uint32_t time, number;
        uint32_t firstMissing;  // All segments before this one have arrived.
        uint32_t length;
    };
    struct Segment {
        uint8_t followers = 0;
        std::vector<uint8_t> data;
        bool isOfLongMessage = false;
    };
    struct SentSegment : Segment {
        bool isConfirmed = false;
        int timesSent = 0;
        int timesPassed = 0;  // Packets that confirmed later segments since this one was last sent.
        uint32_t timeout = 0, sendAgainAt = 0;
    };
    struct OwedConfirmation {
        uint32_t number, time;
    };

    static Header ReadHeader(std::span<const uint8_t> packet);
    void TakeSegment(const Header& header, std::span<const uint8_t> data);
    void TakeArrived();
    void Confirm(uint32_t number);
    void ConfirmAllBefore(uint32_t number);
    void DropConfirmed();
    void MeasureRoundTrip(int32_t milliseconds);

    uint16_t FreeWindow() const;
    void SendConfirmations();
    void SendWindowNews(uint32_t now);
    bool IsDue(const Segment& next, uint32_t now);
    void SendSegment(SentSegment& segment, uint32_t number, uint32_t now);
    void Put(Command command, uint8_t followers, uint32_t time, uint32_t number, std::span<const uint8_t> data = {});
    void SendWritten();

    const uint32_t _conversation;
    const SendPacket _sendPacket;
    std::vector<uint8_t> _packet;

    std::deque<Segment> _waiting;  // Not yet sent.
    uint32_t _lastOfLong = 0;      // When the latest segment of a long message was due.
    std::deque<SentSegment> _sent;
    uint32_t _firstSent = 0;  // The number of the first segment in _sent.
    uint16_t _peerWindow = 512;
    bool _isProbing = false;
    uint32_t _nextProbe = 0, _probeWait = 0;

    std::deque<std::optional<Segment>> _arriving;  // Segments from _nextArriving on. Null while missing.
    uint32_t _nextArriving = 0;                    // The number of the first segment in _arriving.
    std::deque<Segment> _ready;
    std::vector<OwedConfirmation> _owed;
    bool _owesWindow = false;

    int32_t _roundTrip = 0, _roundTripSpread = 0;
    uint32_t _timeout = 200;
};
