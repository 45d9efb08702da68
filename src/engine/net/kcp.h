#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <span>
#include <vector>

// One end of a KCP conversation: whole messages, each once and in their order, over packets that may be lost, doubled
// or reordered. It has neither a socket nor a clock; times are in milliseconds from anywhere, the same for one end.
class Kcp {
public:
    static constexpr size_t HeaderSize = 24;
    static constexpr size_t LargestPacket = 500;
    static constexpr size_t MostSegments = 255;  // Of a message.
    static constexpr size_t LargestMessage = MostSegments * (LargestPacket - HeaderSize);

    using SendPacket = std::function<void(std::span<const uint8_t> packet)>;

    Kcp(uint32_t conversation, SendPacket sendPacket)
        : _conversation(conversation), _sendPacket(std::move(sendPacket)) {}

    // They leave with the next Flush. Throws std::length_error for more than LargestMessage.
    void Send(std::span<const uint8_t> message);

    // A packet of the other end. What does not belong to this conversation or makes no sense is left out.
    void Receive(std::span<const uint8_t> packet, uint32_t now);

    // In their order; nullopt while the next one has not come whole.
    std::optional<std::vector<uint8_t>> NextMessage();
    std::optional<size_t> NextSize() const;

    // Sends what is new, what is owed, and again what seems to be lost.
    void Flush(uint32_t now);

    // Segments that the other end has not confirmed.
    size_t Unconfirmed() const { return _waiting.size() + _sent.size(); }

private:
    enum Command : uint8_t { Push = 81, Acknowledge, AskWindow, TellWindow };

    struct Header {
        uint32_t conversation;
        uint8_t command;
        uint8_t followers;  // How many segments of the same message follow.
        uint16_t window;
        uint32_t time, number;
        uint32_t firstMissing;  // All before it have arrived.
        uint32_t length;
    };
    struct Segment {
        uint8_t followers = 0;
        std::vector<uint8_t> data;
    };
    struct SentSegment : Segment {
        bool isConfirmed = false;
        int timesSent = 0;
        int timesPassed = 0;  // Later ones were confirmed before it.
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
    void SendSegment(SentSegment& segment, uint32_t number, uint32_t now);
    void Put(Command command, uint8_t followers, uint32_t time, uint32_t number, std::span<const uint8_t> data = {});
    void SendWritten();

    const uint32_t _conversation;
    const SendPacket _sendPacket;
    std::vector<uint8_t> _packet;  // That is being written.

    std::deque<Segment> _waiting;  // Not yet sent.
    std::deque<SentSegment> _sent;
    uint32_t _firstSent = 0;  // The number of the first in _sent.
    uint16_t _peerWindow = 512;
    bool _isProbing = false;
    uint32_t _nextProbe = 0, _probeWait = 0;

    std::deque<std::optional<Segment>> _arriving;  // Behind a gap.
    uint32_t _nextArriving = 0;                    // The number of the first in _arriving.
    std::deque<Segment> _ready;
    std::vector<OwedConfirmation> _owed;
    bool _owesWindow = false;

    int32_t _roundTrip = 0, _roundTripSpread = 0;
    uint32_t _timeout = 200;
};
