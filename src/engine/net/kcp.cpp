/*
 * Carries messages completely and in order over packets that may get lost, using the KCP protocol.
 * Send cuts a message into segments in _waiting; Flush moves them to _sent as the window allows
 * and sends the new and the overdue ones. Receive removes confirmed segments from _sent and passes
 * arrived ones through _arriving, which closes gaps, to _ready, where NextMessage joins them.
 * Receive only notes what it owes the peer, and the next Flush sends it. Both need `now` in
 * milliseconds from the same clock.
 */
#include "engine/net/kcp.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <utility>

namespace {

constexpr size_t Window = 512;  // How many segments can be on their way in each direction.
constexpr uint32_t UpdateInterval = 40;
constexpr uint32_t ShortestTimeout = 30, LongestTimeout = 60'000;
constexpr int PassesThatMeanLost = 2;
constexpr int MostTimesBeforeTimeout = 5;  // A segment that was sent more often is only resent after its timeout.
constexpr uint32_t FirstProbeWait = 7'000, LongestProbeWait = 120'000;
constexpr size_t LongMessage = 33 * 1024;   // In bytes. Frames of commands are shorter, because they must not wait.
constexpr uint32_t PauseInLongMessage = 7;  // Between two segments: 0.8 Mbit/s, with headers and parities.

// Numbers and times wrap around to 0, so they cannot be compared with `<`.
bool IsBefore(uint32_t one, uint32_t other) { return int32_t(one - other) < 0; }

template <typename Number>
void Append(std::vector<uint8_t>& bytes, Number value) {
    for (size_t place = 0; place < sizeof(Number); ++place) bytes.push_back(uint8_t(value >> 8 * place));
}

// Reads the lowest byte first and moves `bytes` past the number, so that successive calls read
// successive fields. The caller must make sure that enough bytes are left.
template <typename Number>
Number Cut(std::span<const uint8_t>& bytes) {
    Number value = 0;
    for (size_t place = 0; place < sizeof(Number); ++place) value = Number(value | Number(bytes[place]) << 8 * place);
    bytes = bytes.subspan(sizeof(Number));
    return value;
}

}  // namespace

void Kcp::Send(std::span<const uint8_t> message) {
    if (message.size() > LargestMessage) throw std::length_error("the message is too long for KCP");
    constexpr size_t MostData = LargestPacket - HeaderSize;
    // Each segment says how many follow it: 2.5 times MostData gives 2, 1, 0. Subtracting 1 keeps
    // an exact multiple from getting an empty segment at the end. An empty message still needs one
    // segment, hence the do loop.
    size_t followers = message.empty() ? 0 : (message.size() - 1) / MostData;
    const bool isLong = message.size() > LongMessage;
    do {
        const auto data = message.first(std::min(MostData, message.size()));
        _waiting.push_back({uint8_t(followers), {data.begin(), data.end()}, isLong});
        message = message.subspan(data.size());
    } while (followers-- > 0);
}

Kcp::Header Kcp::ReadHeader(std::span<const uint8_t> packet) {
    // The fields must be read in the order in which Put writes them. `packet` is a copy of the
    // caller's span, so the caller has to skip the header itself.
    Header header;
    header.conversation = Cut<uint32_t>(packet);
    header.command = Cut<uint8_t>(packet);
    header.followers = Cut<uint8_t>(packet);
    header.window = Cut<uint16_t>(packet);
    header.time = Cut<uint32_t>(packet);
    header.number = Cut<uint32_t>(packet);
    header.firstMissing = Cut<uint32_t>(packet);
    header.length = Cut<uint32_t>(packet);
    return header;
}

void Kcp::Receive(std::span<const uint8_t> packet, uint32_t now) {
    std::optional<uint32_t> latestConfirmed;
    while (packet.size() >= HeaderSize) {
        const Header header = ReadHeader(packet);
        packet = packet.subspan(HeaderSize);
        // Ends the reading, but the segments before this one in the packet still count.
        if (header.conversation != _conversation || header.length > packet.size()) break;
        _peerWindow = header.window;
        ConfirmAllBefore(header.firstMissing);
        switch (header.command) {
            case Push:
                TakeSegment(header, packet.first(header.length));
                break;
            case Acknowledge:
                MeasureRoundTrip(int32_t(now - header.time));
                Confirm(header.number);
                if (!latestConfirmed || IsBefore(*latestConfirmed, header.number)) latestConfirmed = header.number;
                break;
            case AskWindow:
                _owesWindow = true;
                break;
        }
        packet = packet.subspan(header.length);
    }
    // Segments before the latest confirmed number count as passed once per packet, however many
    // confirmations it holds. Confirmed ones are dropped only afterwards, so that places and
    // numbers still match in this loop.
    if (latestConfirmed) {
        for (size_t place = 0; place < _sent.size() && IsBefore(_firstSent + uint32_t(place), *latestConfirmed);
             ++place)
            ++_sent[place].timesPassed;
    }
    DropConfirmed();
}

void Kcp::TakeSegment(const Header& header, std::span<const uint8_t> data) {
    const uint32_t place = header.number - _nextArriving;
    const bool isOld = IsBefore(header.number, _nextArriving);
    // A segment beyond the window is not confirmed either, so the peer will send it again.
    if (header.followers >= MostSegments || (!isOld && place >= Window)) return;
    // Old segments are confirmed again, because the earlier confirmation may have been lost and
    // the peer would keep resending.
    _owed.push_back({header.number, header.time});
    if (isOld) return;
    // Place 0 belongs to the number _nextArriving. If 5 is expected and 7 arrives, it goes to
    // place 2 and waits there for 5 and 6.
    if (place >= _arriving.size()) _arriving.resize(place + 1);
    if (!_arriving[place]) _arriving[place] = Segment{header.followers, {data.begin(), data.end()}};
    TakeArrived();
}

void Kcp::TakeArrived() {
    // While _ready is full, complete segments wait in _arriving until NextMessage makes space.
    while (!_arriving.empty() && _arriving.front() && _ready.size() < Window) {
        _ready.push_back(std::move(*_arriving.front()));
        _arriving.pop_front();
        ++_nextArriving;
    }
}

std::optional<size_t> Kcp::NextSize() const {
    const size_t count = _ready.empty() ? 0 : size_t(_ready.front().followers) + 1;
    // A message can be taken only when its first segment and all followers are ready.
    if (count == 0 || _ready.size() < count) return std::nullopt;
    size_t size = 0;
    for (size_t place = 0; place < count; ++place) size += _ready[place].data.size();
    return size;
}

std::optional<std::vector<uint8_t>> Kcp::NextMessage() {
    const std::optional<size_t> size = NextSize();
    if (!size) return std::nullopt;
    const bool wasFull = _ready.size() >= Window;
    std::vector<uint8_t> message;
    message.reserve(*size);
    for (size_t left = size_t(_ready.front().followers) + 1; left > 0; --left, _ready.pop_front())
        message.insert(message.end(), _ready.front().data.begin(), _ready.front().data.end());
    TakeArrived();
    // A peer that saw a window of 0 has stopped sending, so the next Flush must tell it about the
    // new space.
    _owesWindow |= wasFull;
    return message;
}

void Kcp::Confirm(uint32_t number) {
    // A number before _firstSent wraps around to a huge place and fails the check below, so late
    // confirmations are ignored.
    const uint32_t place = number - _firstSent;
    if (place < _sent.size()) _sent[place].isConfirmed = true;
}

void Kcp::ConfirmAllBefore(uint32_t number) {
    for (size_t place = 0; place < _sent.size() && IsBefore(_firstSent + uint32_t(place), number); ++place)
        _sent[place].isConfirmed = true;
    DropConfirmed();
}

void Kcp::DropConfirmed() {
    for (; !_sent.empty() && _sent.front().isConfirmed; ++_firstSent) _sent.pop_front();
}

void Kcp::MeasureRoundTrip(int32_t milliseconds) {
    if (milliseconds < 0 || milliseconds > int32_t(LongestTimeout)) return;  // The peer may have sent a false time.
    if (_roundTrip == 0) {
        _roundTrip = milliseconds;
        _roundTripSpread = milliseconds / 2;
    } else {
        // The spread must be updated first, as it needs the old average. With an average of 100, a
        // spread of 50 and a new time of 180, the spread becomes 57, the average 110 and the
        // timeout 110 + 4 * 57 = 338.
        _roundTripSpread = (3 * _roundTripSpread + std::abs(milliseconds - _roundTrip)) / 4;
        // At least 1, because 0 means that nothing has been measured yet.
        _roundTrip = std::max(1, (7 * _roundTrip + milliseconds) / 8);
    }
    _timeout = std::clamp(uint32_t(_roundTrip) + std::max(UpdateInterval, 4 * uint32_t(_roundTripSpread)),
                          ShortestTimeout, LongestTimeout);
}

void Kcp::Flush(uint32_t now) {
    SendConfirmations();
    SendWindowNews(now);
    // IsDue must come last, because it uses up sending time for the segment it lets through. A
    // long message that is not due also holds back everything behind it, which keeps the order.
    while (!_waiting.empty() && _sent.size() < std::min<size_t>(Window, _peerWindow) && IsDue(_waiting.front(), now)) {
        _sent.push_back({std::move(_waiting.front())});
        _waiting.pop_front();
    }
    for (size_t place = 0; place < _sent.size(); ++place) SendSegment(_sent[place], _firstSent + uint32_t(place), now);
    SendWritten();
}

// Whether the next segment can be sent now. A long message is spread over time: all at once, it would fill a slow line
// and delay the other connections on it.
bool Kcp::IsDue(const Segment& next, uint32_t now) {
    if (!next.isOfLongMessage) return true;
    // The cap limits what can be caught up after a pause: 80 ms let at most 11 segments go at
    // once.
    const uint32_t passed = std::min(now - _lastOfLong, 2 * UpdateInterval);
    if (passed < PauseInLongMessage) return false;
    // Moves on by one pause instead of to `now`, so that unused time is kept. A Flush after 40 ms
    // sends 5 segments and leaves 5 ms for the next.
    _lastOfLong = now - passed + PauseInLongMessage;
    return true;
}

void Kcp::SendConfirmations() {
    // Returns the time from the segment itself, so the peer can measure the round trip with its
    // own clock alone.
    for (const OwedConfirmation& owed : _owed) Put(Acknowledge, 0, owed.time, owed.number);
    _owed.clear();
}

// Tells a waiting peer how much buffer space is free.
// While the peer's own buffer is full, asks from time to time whether it has space again.
void Kcp::SendWindowNews(uint32_t now) {
    if (_peerWindow > 0) {
        _isProbing = false;
    } else if (!_isProbing) {
        _isProbing = true;
        _probeWait = FirstProbeWait;
        _nextProbe = now + _probeWait;
    } else if (!IsBefore(now, _nextProbe)) {
        // The first question goes out 7 seconds after the window was found closed, the next 10.5
        // seconds later, then 15.75, up to 120.
        _probeWait = std::min(_probeWait + _probeWait / 2, LongestProbeWait);
        _nextProbe = now + _probeWait;
        Put(AskWindow, 0, now, 0);
    }
    if (std::exchange(_owesWindow, false)) Put(TellWindow, 0, now, 0);
}

void Kcp::SendSegment(SentSegment& segment, uint32_t number, uint32_t now) {
    if (segment.isConfirmed) return;
    // A segment goes out if it is new, if its timeout is over, or early if enough later ones were
    // confirmed. Only an expired timeout makes the next one longer, by half: 200, 300, 450.
    if (segment.timesSent == 0) {
        segment.timeout = _timeout;
    } else if (!IsBefore(now, segment.sendAgainAt)) {
        segment.timeout = std::min(segment.timeout + segment.timeout / 2, LongestTimeout);
    } else if (segment.timesPassed < PassesThatMeanLost || segment.timesSent > MostTimesBeforeTimeout) {
        return;
    }
    ++segment.timesSent;
    // After each sending, the segment must be passed anew before it counts as lost again.
    segment.timesPassed = 0;
    segment.sendAgainAt = now + segment.timeout;
    Put(Push, segment.followers, now, number, segment.data);
}

uint16_t Kcp::FreeWindow() const { return uint16_t(Window - std::min(Window, _ready.size())); }

void Kcp::Put(Command command, uint8_t followers, uint32_t time, uint32_t number, std::span<const uint8_t> data) {
    // Segments share a packet until the next one would not fit.
    if (_packet.size() + HeaderSize + data.size() > LargestPacket) SendWritten();
    Append(_packet, _conversation);
    Append(_packet, uint8_t(command));
    Append(_packet, followers);
    Append(_packet, FreeWindow());
    Append(_packet, time);
    Append(_packet, number);
    // Confirms everything before this number with every segment, which makes up for lost single
    // confirmations.
    Append(_packet, _nextArriving);
    Append(_packet, uint32_t(data.size()));
    _packet.insert(_packet.end(), data.begin(), data.end());
}

void Kcp::SendWritten() {
    if (_packet.empty()) return;
    _sendPacket(_packet);
    _packet.clear();
}
