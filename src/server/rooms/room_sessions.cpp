#include "server/rooms/room_sessions.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int64_t LongestPause = 1000;
constexpr int MostSessions = 8;  // Of one member, who may come again before the server knows that he was gone.

}  // namespace

void RoomSessions::Begin(std::shared_ptr<RoomMatch> match) {
    const std::vector<PlayerInfo>& players = match->Room().PlayerList;
    for (size_t member = 0; member < players.size(); ++member)
        _seats.insert_or_assign(players[member].PlayerId, Seat{match.get(), member});
    _matches.push_back(std::move(match));
}

void RoomSessions::Receive(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    const auto known = _sessions.find(from);
    MemberSession* session = known == _sessions.end() ? Open(from, datagram, now) : &known->second;
    if (session) session->Receive(datagram, now);
}

const RoomSessions::Seat* RoomSessions::SeatOf(int64_t playerId) const {
    const auto seat = _seats.find(playerId);
    return seat == _seats.end() || seat->second.match->HasLeft(playerId) ? nullptr : &seat->second;
}

MemberSession* RoomSessions::Open(UdpAddress from, std::span<const uint8_t> datagram, int64_t now) {
    const std::optional<uint32_t> conversation = KcpSession::ConversationOf(datagram);
    if (!conversation) return nullptr;
    const int64_t playerId = PlayerOfMember(int32_t(*conversation));
    const Seat* seat = SeatOf(playerId);
    if (!seat || !_mayComeFrom(playerId, from.host)) return nullptr;
    const auto isHis = [&](const auto& entry) {
        return &entry.second.Match() == seat->match && entry.second.Member() == seat->member;
    };
    if (std::ranges::count_if(_sessions, isHis) >= MostSessions) return nullptr;
    const auto send = [this, from](std::span<const uint8_t> bytes) { _send(from, bytes); };
    return &_sessions.try_emplace(from, *seat->match, seat->member, _settings, send, now).first->second;
}

int64_t RoomSessions::Step(int64_t now) {
    DropEnded(now);
    int64_t next = now + LongestPause;
    for (const auto& match : _matches) next = std::min(next, match->Step(now));
    for (auto& [address, session] : _sessions) next = std::min(next, session.Update(now));
    return next;
}

void RoomSessions::DropEnded(int64_t now) {
    const auto isOver = [](const RoomMatch& match) { return match.IsOver(); };
    std::erase_if(_sessions, [&](const auto& entry) {
        const MemberSession& session = entry.second;
        const int64_t playerId = session.Match().Room().PlayerList[session.Member()].PlayerId;
        return session.IsOver(now) || session.Match().HasLeft(playerId) || isOver(session.Match());
    });
    std::erase_if(_matches, [&](const std::shared_ptr<RoomMatch>& match) {
        if (match.use_count() > 1 && !isOver(*match)) return false;
        std::erase_if(_sessions, [&](const auto& entry) { return &entry.second.Match() == match.get(); });
        std::erase_if(_seats, [&](const auto& entry) { return entry.second.match == match.get(); });
        return true;
    });
}
