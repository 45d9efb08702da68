#include "server/http/listening_socket.h"

#include <fmt/format.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <memory>
#include <stdexcept>

#include "server/http/socket_hosts.h"

ListeningSocket::ListeningSocket(const std::string& address, int port) {
    const auto failure = [&](const char* reason) {
        return std::runtime_error(fmt::format("cannot listen on {}, port {}: {}", address, port, reason));
    };
    const addrinfo wanted{.ai_flags = AI_NUMERICSERV, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(address.c_str(), std::to_string(port).c_str(), &wanted, &found))
        throw failure(gai_strerror(error));
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> owned(found, freeaddrinfo);

    _descriptor = socket(found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int on = 1;
    // Accepted connections inherit TCP_NODELAY. Without it, each TLS 1.3 handshake takes one more round trip.
    // SO_REUSEADDR lets a restarted server bind the port while old connections are closing.
    if (_descriptor < 0 || setsockopt(_descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on) != 0 ||
        setsockopt(_descriptor, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on) != 0 ||
        bind(_descriptor, found->ai_addr, found->ai_addrlen) != 0 || listen(_descriptor, SOMAXCONN) != 0) {
        const int error = errno;
        close(_descriptor);
        throw failure(std::strerror(error));
    }
    ReadOwnAddress();
}

ListeningSocket::~ListeningSocket() {
    if (_descriptor >= 0) close(_descriptor);
}

void ListeningSocket::ReadOwnAddress() {
    _host = OwnHost(_descriptor);
    union {
        sockaddr any;
        sockaddr_in v4;
        sockaddr_in6 v6;
    } own{};
    socklen_t size = sizeof own;
    getsockname(_descriptor, &own.any, &size);
    if (own.any.sa_family == AF_INET) {
        _port = ntohs(own.v4.sin_port);
        _isLoopback = ntohl(own.v4.sin_addr.s_addr) >> 24 == IN_LOOPBACKNET;
        _isOnAllAddresses = own.v4.sin_addr.s_addr == INADDR_ANY;
    } else {
        _port = ntohs(own.v6.sin6_port);
        _isLoopback = IN6_IS_ADDR_LOOPBACK(&own.v6.sin6_addr);
        _isOnAllAddresses = IN6_IS_ADDR_UNSPECIFIED(&own.v6.sin6_addr);
    }
}
