#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// A place on the network: a numeric IPv4 address and a port.
struct UdpAddress {
    uint32_t host = 0;  // 0x7F000001 is 127.0.0.1.
    uint16_t port = 0;

    static std::optional<UdpAddress> Parse(std::string_view text);  // "127.0.0.1:41234"
    std::string ToString() const;
    std::string HostText() const;

    auto operator<=>(const UdpAddress&) const = default;
};

// Datagrams, sent and received by one thread. Sending never waits: what does not fit is lost, like any datagram.
class UdpSocket {
public:
    // The host 0 stands for all addresses of this machine, the port 0 for a free one. Throws std::runtime_error.
    explicit UdpSocket(UdpAddress own = {}, int bufferSize = 0);
    ~UdpSocket();
    UdpSocket(const UdpSocket&) = delete;
    UdpSocket& operator=(const UdpSocket&) = delete;

    int Port() const { return _port; }

    void Send(UdpAddress to, std::span<const uint8_t> datagram) const;

    // Into the buffer. Nullopt when nothing has come.
    struct Received {
        UdpAddress from;
        std::span<const uint8_t> datagram;
    };
    std::optional<Received> Receive(std::span<uint8_t> buffer) const;

    // Until something comes, the time is over, or another thread calls Wake.
    void Wait(int milliseconds) const;
    void Wake() const;

private:
    int _socket = -1, _wake = -1;
    int _port = 0;
};
