#include "server/rooms/room_sessions.h"

#include <google/protobuf/stubs/logging.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"

namespace {

constexpr int64_t LongestPause = 60'000;
constexpr uint32_t Loopback = 0x7F000001;  // The server's own machine.

}  // namespace

RoomSessions::RoomSessions(const RoomServerSettings& settings, SendDatagram send, MayComeFrom mayComeFrom)
    : _settings(settings), _send(std::move(send)), _mayComeFrom(std::move(mayComeFrom)) {
    // Only traces malformed messages, because they are no errors of the server.
    google::protobuf::SetLogHandler([](google::protobuf::LogLevel, const char*, int, const std::string& line) {
        LogTrace("Unreadable message: {}", line);
    });
    _addresses[Loopback].datagrams = {1'000'000, 1'000'000};  // More than this thread can handle.
}

void RoomSessions::Begin(std::shared_ptr<RoomMatch> match) {
    const std::vector<PlayerInfo>& players = match->Room().PlayerList;
    for (size_t member = 0; member < players.size(); ++member)
        _seats.insert_or_assign(players[member].PlayerId, Seat{match.get(), member});
    _matches.push_back(std::move(match));
    _nextStep = 0;
}

void RoomSessions::Receive(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    _now = now;
    const auto known = _sessions.find(from);
    MemberSession* session = known == _sessions.end() ? Open(from, datagram, now) : &known->second;
    if (session) session->Receive(datagram, now);
}

MemberSession* RoomSessions::Open(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    const std::optional<uint32_t> conversation = KcpSession::ConversationOf(datagram);
    if (!conversation) return nullptr;
    const int64_t playerId = PlayerOfMember(int32_t(*conversation));
    const auto found = _seats.find(playerId);
    if (found == _seats.end() || !_mayComeFrom(playerId, from.host)) return nullptr;
    const auto [match, member] = found->second;
    if (!match->TakesSession(member)) return nullptr;
    MemberQuota& quota = _quotas[playerId];
    quota.SetAddress(_addresses[from.host]);
    const auto send = [this, &quota, from](std::span<const uint8_t> bytes) {
        if (quota.TakeDatagram(_now)) _send(from, bytes);
    };
    return &_sessions.try_emplace(from, *match, member, quota, _settings, send, now).first->second;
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
