#pragma once

#include <array>
#include <atomic>
#include <map>
#include <memory>
#include <thread>

#include "engine/net/simulated_line.h"
#include "engine/net/udp_socket.h"
#include "engine/time/scaled_time.h"

// Relays datagrams between players and their room server over bad connections.
class BadRelay {
public:
    BadRelay(const ScaledTime& time, int serverPort, SimulatedLine::Faults faults)
        : _time(time), _server{Loopback, uint16_t(serverPort)}, _faults(faults), _thread([this] { Run(); }) {}
    ~BadRelay() {
        _isEnding = true;
        _thread.join();
    }

    std::string Address() const { return UdpAddress{Loopback, uint16_t(_socket.Port())}.ToString(); }

    // While the connections are cut, all new datagrams are lost.
    void SetCut(bool isCut) { _isCut = isCut; }

private:
    static constexpr uint32_t Loopback = 0x7F000001;

    struct Player {
        Player(SimulatedLine::Faults faults, int seed) : there(faults, seed), back(faults, seed + 1000) {}
        UdpSocket socket{{Loopback, 0}};
        SimulatedLine there, back;
    };

    void Run() {
        std::array<uint8_t, 2048> buffer;
        while (!_isEnding) {
            _socket.Wait(1);
            const auto now = uint32_t(1000 * _time.Seconds());
            while (const auto received = _socket.Receive(buffer)) {
                std::unique_ptr<Player>& player = _players[received->from];
                if (!player) player = std::make_unique<Player>(_faults, int(_players.size()));
                if (!_isCut) player->there.Send(received->datagram, now);
            }
            for (const auto& [address, player] : _players) {
                while (const auto received = player->socket.Receive(buffer)) {
                    if (!_isCut) player->back.Send(received->datagram, now);
                }
                while (const auto datagram = player->there.Receive(now)) player->socket.Send(_server, *datagram);
                while (const auto datagram = player->back.Receive(now)) _socket.Send(address, *datagram);
            }
        }
    }

    const ScaledTime& _time;
    const UdpAddress _server;
    const SimulatedLine::Faults _faults;
    const UdpSocket _socket{{Loopback, 0}};
    std::map<UdpAddress, std::unique_ptr<Player>> _players;
    std::atomic<bool> _isCut = false, _isEnding = false;
    std::thread _thread;
};
