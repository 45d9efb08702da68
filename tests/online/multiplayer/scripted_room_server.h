#pragma once

#include <array>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/net/kcp_session.h"
#include "engine/net/udp_socket.h"
#include "online/multiplayer/room_protocol.h"

// A room server that echoes heartbeats. The test decides what else it sends.
class ScriptedRoomServer {
public:
    using Answer = std::function<void(KcpSession& session, const std::vector<uint8_t>& message)>;
    explicit ScriptedRoomServer(Answer answer) : _answer(std::move(answer)) {}

    std::string Address() const { return UdpAddress{Loopback, uint16_t(_socket.Port())}.ToString(); }
    size_t SessionCount() const { return _sessions.size(); }

    // The session that was opened last, or null.
    KcpSession* Newest() const { return _newest; }
    void SendDatagram(std::span<const uint8_t> datagram) const { _socket.Send(_newestAddress, datagram); }

    // Restarts the server, which forgets all members.
    void Restart() {
        _sessions.clear();
        _newest = nullptr;
    }

    void Run(uint32_t now = 0) {
        std::array<uint8_t, 2048> buffer;
        while (const auto received = _socket.Receive(buffer)) {
            KcpSession& session = SessionOf(received->from, received->datagram);
            session.Receive(received->datagram, now);
            while (const auto message = session.NextMessage()) {
                if (RoomProtocol::ReadKey(*message) == MessageKey::HEART_BEAT)
                    session.Send(*message, now);
                else
                    _answer(session, *message);
            }
        }
        for (auto& [address, session] : _sessions) session.Update(now);
    }

private:
    static constexpr uint32_t Loopback = 0x7F000001;

    KcpSession& SessionOf(UdpAddress from, std::span<const uint8_t> datagram) {
        const auto send = [this, from](auto answer) { _socket.Send(from, answer); };
        const uint32_t conversation = KcpSession::ConversationOf(datagram).value_or(0);
        const auto [session, isNew] = _sessions.try_emplace(from, conversation, send);
        if (isNew) _newest = &session->second, _newestAddress = from;
        return session->second;
    }

    const Answer _answer;
    const UdpSocket _socket{{Loopback, 0}};
    std::map<UdpAddress, KcpSession> _sessions;
    KcpSession* _newest = nullptr;
    UdpAddress _newestAddress;
};
