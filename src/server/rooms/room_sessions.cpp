#include "server/rooms/room_sessions.h"

#include <google/protobuf/stubs/logging.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"

namespace {

constexpr int64_t LongestPause = 60'000;
constexpr uint32_t Loopback = 0x7F000001;  // Whoever plays on the server's own machine.

// To and from a member. That is far above what a game needs, also when it catches up.
constexpr int64_t DatagramsAtOnce = 4000, DatagramsPerSecond = 1000;

// The same for all members behind one address. 100 who play need 4,000 a second.
constexpr int64_t SharedDatagrams = 10'000, SharedDatagramsPerSecond = 5'000;

// Each has these when the others have used up all that: one who plays needs 40 a second.
constexpr int64_t UsualDatagrams = 500, UsualDatagramsPerSecond = 60;

}  // namespace

RoomSessions::RoomSessions(const RoomServerSettings& settings, SendDatagram send, MayComeFrom mayComeFrom)
    : _settings(settings), _send(std::move(send)), _mayComeFrom(std::move(mayComeFrom)) {
    // What the members send wrongly is no error of the server's, and there may be much of it.
    google::protobuf::SetLogHandler([](google::protobuf::LogLevel, const char*, int, const std::string& line) {
        LogTrace("Unreadable message: {}", line);
    });
}

void RoomSessions::Begin(std::shared_ptr<RoomMatch> match) {
    const std::vector<PlayerInfo>& players = match->Room().PlayerList;
    const Allowance most(DatagramsAtOnce, DatagramsPerSecond), usual(UsualDatagrams, UsualDatagramsPerSecond);
    for (size_t member = 0; member < players.size(); ++member)
        _seats.insert_or_assign(players[member].PlayerId, Seat{match.get(), member, most, usual});
    _matches.push_back(std::move(match));
    _nextStep = 0;
}

void RoomSessions::Receive(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    _now = now;
    const auto known = _sessions.find(from);
    MemberSession* session = known == _sessions.end() ? Open(from, datagram, now) : &known->second;
    if (session && TakeDatagram(session->PlayerId(), from.host)) session->Receive(datagram, now);
}

// Beyond the allowance they are lost, as on a line that is full. So nobody can keep this thread from the others'
// matches, nor those behind his address from theirs, however many accounts he has there.
bool RoomSessions::TakeDatagram(int64_t playerId, uint32_t host) {
    const auto seat = _seats.find(playerId);
    if (seat == _seats.end() || !seat->second.datagrams.IsLeft(_now)) return false;
    seat->second.datagrams.Spend(1);
    if (host == Loopback) return true;
    Allowance& shared = _datagrams.try_emplace(host, SharedDatagrams, SharedDatagramsPerSecond).first->second;
    Allowance& used = shared.IsLeft(_now) ? shared : seat->second.usualDatagrams;
    if (!used.IsLeft(_now)) return false;
    used.Spend(1);
    return true;
}

MemberSession* RoomSessions::Open(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    const std::optional<uint32_t> conversation = KcpSession::ConversationOf(datagram);
    if (!conversation) return nullptr;
    const int64_t playerId = PlayerOfMember(int32_t(*conversation));
    const auto found = _seats.find(playerId);
    if (found == _seats.end() || !_mayComeFrom(playerId, from.host)) return nullptr;
    const auto& [match, member, datagrams, usualDatagrams] = found->second;
    if (!match->TakesSession(member)) return nullptr;
    const auto send = [this, playerId, from](std::span<const uint8_t> bytes) {
        if (TakeDatagram(playerId, from.host)) _send(from, bytes);
    };
    return &_sessions.try_emplace(from, *match, member, _settings, send, now).first->second;
}

int64_t RoomSessions::Step(int64_t now) {
    _now = now;
    if (now < _nextStep) return _nextStep;
    if (now >= _nextUpdate) {
        DropEnded(now);
        for (auto& [address, session] : _sessions) session.Update(now);
        _nextUpdate = now + KcpSession::UpdateInterval;
    }
    _nextStep = _matches.empty() ? now + LongestPause : _nextUpdate;
    for (const auto& match : _matches) _nextStep = std::min(_nextStep, match->Step(now));
    return _nextStep;
}

void RoomSessions::DropEnded(int64_t now) {
    for (const auto& match : _matches) {
        if (match.use_count() == 1 || match->IsOver()) match->End();
    }
    std::erase_if(_sessions, [&](const auto& entry) { return entry.second.IsOver(now); });
    if (std::ranges::none_of(_matches, &RoomMatch::HasEnded)) return;
    std::erase_if(_seats, [](const auto& entry) { return entry.second.match->HasEnded(); });
    std::erase_if(_matches, [](const auto& match) { return match->HasEnded(); });
}
