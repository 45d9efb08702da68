#include "engine/net/udp_socket.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <charconv>
#include <cstring>
#include <stdexcept>

namespace {

sockaddr_in ToNative(UdpAddress address) {
    sockaddr_in native{};
    native.sin_family = AF_INET;
    native.sin_addr.s_addr = htonl(address.host);
    native.sin_port = htons(address.port);
    return native;
}

UdpAddress FromNative(const sockaddr_in& native) { return {ntohl(native.sin_addr.s_addr), ntohs(native.sin_port)}; }

}  // namespace

std::optional<UdpAddress> UdpAddress::Parse(std::string_view text) {
    const size_t colon = text.find(':');
    if (colon == text.npos) return std::nullopt;
    in_addr host;
    if (inet_pton(AF_INET, std::string(text.substr(0, colon)).c_str(), &host) != 1) return std::nullopt;
    UdpAddress address = {ntohl(host.s_addr)};
    const char* end = text.data() + text.size();
    const auto port = std::from_chars(text.data() + colon + 1, end, address.port);
    return port.ec == std::errc() && port.ptr == end ? std::optional(address) : std::nullopt;
}

std::string UdpAddress::HostText() const {
    return fmt::format("{}.{}.{}.{}", host >> 24, host >> 16 & 255, host >> 8 & 255, host & 255);
}

std::string UdpAddress::ToString() const { return fmt::format("{}:{}", HostText(), port); }

UdpSocket::UdpSocket(UdpAddress own, int bufferSize)
    : _socket(socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)),
      _wake(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {
    sockaddr_in native = ToNative(own);
    socklen_t size = sizeof(native);
    auto* address = reinterpret_cast<sockaddr*>(&native);
    if (bufferSize > 0) {
        setsockopt(_socket, SOL_SOCKET, SO_RCVBUF, &bufferSize, sizeof(bufferSize));
        setsockopt(_socket, SOL_SOCKET, SO_SNDBUF, &bufferSize, sizeof(bufferSize));
    }
    if (_socket < 0 || _wake < 0 || bind(_socket, address, size) < 0 || getsockname(_socket, address, &size) < 0) {
        const std::string reason = std::strerror(errno);
        if (_socket >= 0) close(_socket);
        if (_wake >= 0) close(_wake);
        throw std::runtime_error(fmt::format("cannot use the UDP port {}: {}", own.ToString(), reason));
    }
    _port = FromNative(native).port;
}

UdpSocket::~UdpSocket() {
    close(_socket);
    close(_wake);
}

void UdpSocket::Send(UdpAddress to, std::span<const uint8_t> datagram) const {
    const sockaddr_in native = ToNative(to);
    sendto(_socket, datagram.data(), datagram.size(), MSG_NOSIGNAL, reinterpret_cast<const sockaddr*>(&native),
           sizeof(native));
}

std::optional<UdpSocket::Received> UdpSocket::Receive(std::span<uint8_t> buffer) const {
    sockaddr_in from{};
    socklen_t size = sizeof(from);
    ssize_t length = -1;
    do {  // recvfrom also reports, once, that an earlier datagram was refused. Others may have arrived.
        length = recvfrom(_socket, buffer.data(), buffer.size(), 0, reinterpret_cast<sockaddr*>(&from), &size);
    } while (length < 0 && (errno == ECONNREFUSED || errno == EINTR));
    if (length < 0) return std::nullopt;
    return Received{FromNative(from), buffer.first(size_t(length))};
}

void UdpSocket::Wait(int milliseconds) const {
    std::array<pollfd, 2> watched = {pollfd{_socket, POLLIN, 0}, pollfd{_wake, POLLIN, 0}};
    poll(watched.data(), watched.size(), milliseconds);
    uint64_t wakes = 0;
    [[maybe_unused]] const ssize_t taken = read(_wake, &wakes, sizeof(wakes));
}

void UdpSocket::Wake() const {
    const uint64_t one = 1;
    [[maybe_unused]] const ssize_t written = write(_wake, &one, sizeof(one));
}
