/*
 * Wraps a non-blocking IPv4 socket. Addresses are in host byte order outside and are converted at
 * each call. Receive learns from a control message beside the data at which of this machine's
 * addresses a datagram arrived, and Send passes that address back so that an answer leaves from
 * it. A second descriptor, an eventfd, is polled together with the socket, so that Wake can end a
 * Wait.
 */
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

// A datagram as sendmsg and recvmsg take it, together with this machine's own address.
struct Envelope {
    Envelope(sockaddr_in& peer, void* bytes, size_t size) : content{bytes, size} {
        header.msg_name = &peer;
        header.msg_namelen = sizeof(peer);
        header.msg_iov = &content;
        header.msg_iovlen = 1;
        header.msg_control = control.data();
        header.msg_controllen = control.size();
    }
    // The header points to `content` and `control` in this same object, so a copy would still
    // refer to the original.
    Envelope(const Envelope&) = delete;
    Envelope& operator=(const Envelope&) = delete;

    iovec content;
    alignas(cmsghdr) std::array<char, CMSG_SPACE(sizeof(in_pktinfo))> control{};
    msghdr header{};
};

}  // namespace

std::optional<UdpAddress> UdpAddress::Parse(std::string_view text) {
    const size_t colon = text.find(':');
    if (colon == text.npos) return std::nullopt;
    in_addr host;
    if (inet_pton(AF_INET, std::string(text.substr(0, colon)).c_str(), &host) != 1) return std::nullopt;
    UdpAddress address = {ntohl(host.s_addr)};
    const char* end = text.data() + text.size();
    const auto port = std::from_chars(text.data() + colon + 1, end, address.port);
    // from_chars stops at the first character that is not a digit, so "80x" gives 80 with `ptr`
    // before the end. A port of 70000 does not fit and sets `ec`.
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
    const int isTold = 1;
    // getsockname replaces `native` with the bound address, so port 0 has become the real port by
    // the time `_port` is set.
    if (_socket < 0 || _wake < 0 || setsockopt(_socket, IPPROTO_IP, IP_PKTINFO, &isTold, sizeof(isTold)) < 0 ||
        bind(_socket, address, size) < 0 || getsockname(_socket, address, &size) < 0) {
        // The text is taken first, since close may change errno. The destructor does not run after
        // a throw here, so both descriptors are closed by hand.
        const std::string reason = std::strerror(errno);
        if (_socket >= 0) close(_socket);
        if (_wake >= 0) close(_wake);
        throw std::runtime_error(fmt::format("cannot use the UDP port {}: {}", own.ToString(), reason));
    }
    if (bufferSize > 0) {
        setsockopt(_socket, SOL_SOCKET, SO_RCVBUF, &bufferSize, sizeof(bufferSize));
        setsockopt(_socket, SOL_SOCKET, SO_SNDBUF, &bufferSize, sizeof(bufferSize));
    }
    _port = FromNative(native).port;
}

UdpSocket::~UdpSocket() {
    close(_socket);
    close(_wake);
}

void UdpSocket::Send(UdpAddress to, std::span<const uint8_t> datagram) const {
    sockaddr_in native = ToNative(to);
    Envelope envelope(native, const_cast<uint8_t*>(datagram.data()), datagram.size());
    in_pktinfo own{};
    own.ipi_spec_dst.s_addr = htonl(to.ownHost);
    cmsghdr& note = *CMSG_FIRSTHDR(&envelope.header);
    note.cmsg_level = IPPROTO_IP;
    note.cmsg_type = IP_PKTINFO;
    note.cmsg_len = CMSG_LEN(sizeof(own));
    std::memcpy(CMSG_DATA(&note), &own, sizeof(own));
    sendmsg(_socket, &envelope.header, MSG_NOSIGNAL);
}

std::optional<UdpSocket::Received> UdpSocket::Receive(std::span<uint8_t> buffer) const {
    sockaddr_in from{};
    Envelope envelope(from, buffer.data(), buffer.size());
    ssize_t length = -1;
    do {  // Tries again if recvmsg only reports that the peer refused an earlier datagram.
        length = recvmsg(_socket, &envelope.header, 0);
    } while (length < 0 && (errno == ECONNREFUSED || errno == EINTR));
    if (length < 0) return std::nullopt;
    Received received = {FromNative(from), buffer.first(size_t(length))};
    const cmsghdr* note = CMSG_FIRSTHDR(&envelope.header);
    if (note && note->cmsg_level == IPPROTO_IP && note->cmsg_type == IP_PKTINFO) {
        in_pktinfo own{};
        std::memcpy(&own, CMSG_DATA(note), sizeof(own));
        // For a broadcast, ipi_addr would be the broadcast address, while ipi_spec_dst is a local
        // one that can send the answer.
        received.from.ownHost = ntohl(own.ipi_spec_dst.s_addr);
    }
    return received;
}

void UdpSocket::Wait(int milliseconds) const {
    std::array<pollfd, 2> watched = {pollfd{_socket, POLLIN, 0}, pollfd{_wake, POLLIN, 0}};
    poll(watched.data(), watched.size(), milliseconds);
    uint64_t wakes = 0;
    // Resets the counter, so that several wakes end one Wait and the next one blocks again. A Wake
    // that comes before Wait is kept in the counter and ends poll at once. Without a wake, this
    // read fails immediately instead of blocking.
    [[maybe_unused]] const ssize_t taken = read(_wake, &wakes, sizeof(wakes));
}

void UdpSocket::Wake() const {
    const uint64_t one = 1;
    [[maybe_unused]] const ssize_t written = write(_wake, &one, sizeof(one));
}
