#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/net/udp_socket.h"
#include "server/rooms/member_session.h"

// All matches of the server, and the sessions of their members. Times are in milliseconds.
class RoomSessions {
public:
    using SendDatagram = std::function<void(UdpAddress to, std::span<const uint8_t> datagram)>;
    using MayComeFrom = std::function<bool(int64_t playerId, uint32_t host)>;

    RoomSessions(const RoomServerSettings& settings, SendDatagram send, MayComeFrom mayComeFrom);

    void Begin(std::shared_ptr<RoomMatch> match);

    void Receive(UdpAddress from, std::span<const uint8_t> datagram, int64_t now);

    // Does all work that is due, and returns when to call it again.
    int64_t Step(int64_t now);

private:
    struct Seat {
        RoomMatch* match;
        size_t member;
    };
    struct AddressHash {
        size_t operator()(UdpAddress address) const {
            return std::hash<uint64_t>()(uint64_t(address.host) << 16 | address.port);
        }
    };

    MemberSession* Open(UdpAddress from, std::span<const uint8_t> datagram, int64_t now);
    void DropEnded(int64_t now);

    const RoomServerSettings& _settings;
    const SendDatagram _send;
    const MayComeFrom _mayComeFrom;
    int64_t _now = 0, _nextStep = 0, _nextUpdate = 0;  // The sessions are updated at _nextUpdate.
    std::vector<std::shared_ptr<RoomMatch>> _matches;
    std::unordered_map<int64_t, Seat> _seats;               // By player: his seat in his latest match.
    std::unordered_map<int64_t, MemberQuota> _quotas;       // By player.
    std::unordered_map<uint32_t, AddressQuota> _addresses;  // By IPv4 address.
    std::unordered_map<UdpAddress, MemberSession, AddressHash> _sessions;
};
