#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>

// A numeric IPv4 address and a port.
struct UdpAddress {
    uint32_t host = 0;  // 0x7F000001 is 127.0.0.1.
    uint16_t port = 0;
    uint32_t ownHost = 0;  // This machine's address at which a datagram arrived. Answers must come from it.

    static std::optional<UdpAddress> Parse(std::string_view text);  // "127.0.0.1:41234"
    std::string ToString() const;
    std::string HostText() const;

    // Comparisons ignore `ownHost`.
    auto operator<=>(const UdpAddress& to) const { return std::tie(host, port) <=> std::tie(to.host, to.port); }
    bool operator==(const UdpAddress& to) const { return (*this <=> to) == 0; }
};

// Sends and receives datagrams. Send never blocks: if the buffer is full, the datagram is lost.
class UdpSocket {
public:
    // Host 0 means all addresses of this machine, port 0 any free port. Throws if the port is taken.
    explicit UdpSocket(UdpAddress own = {}, int bufferSize = 0);
    ~UdpSocket();
    UdpSocket(const UdpSocket&) = delete;
    UdpSocket& operator=(const UdpSocket&) = delete;

    int Port() const { return _port; }

    // Sends from `to.ownHost`, or from an address that the system chooses if that is 0.
    void Send(UdpAddress to, std::span<const uint8_t> datagram) const;

    // `datagram` points into the buffer that was given to Receive.
    struct Received {
        UdpAddress from;
        std::span<const uint8_t> datagram;
    };
    // Nullopt if nothing has arrived.
    std::optional<Received> Receive(std::span<uint8_t> buffer) const;

    // Blocks until a datagram arrives, the time is over, or another thread calls Wake.
    void Wait(int milliseconds) const;
    void Wake() const;

private:
    int _socket = -1, _wake = -1;
    int _port = 0;
};
