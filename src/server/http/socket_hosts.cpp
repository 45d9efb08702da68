#include "server/http/socket_hosts.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>

#include "engine/net/udp_socket.h"

namespace {

uint32_t HostAt(int socket, int (*readAddress)(int, sockaddr*, socklen_t*)) {
    union {
        sockaddr any;
        sockaddr_in v4;
        sockaddr_in6 v6;
    } address{};
    socklen_t size = sizeof address;
    if (readAddress(socket, &address.any, &size) != 0) return 0;
    if (address.any.sa_family == AF_INET) return ntohl(address.v4.sin_addr.s_addr);
    if (address.any.sa_family != AF_INET6) return 0;
    if (IN6_IS_ADDR_LOOPBACK(&address.v6.sin6_addr)) return INADDR_LOOPBACK;
    if (!IN6_IS_ADDR_V4MAPPED(&address.v6.sin6_addr)) return 0;
    uint32_t host = 0;
    std::memcpy(&host, &address.v6.sin6_addr.s6_addr[12], sizeof host);
    return ntohl(host);
}

}  // namespace

uint32_t OwnHost(int socket) { return HostAt(socket, getsockname); }

uint32_t PeerHost(int socket) { return HostAt(socket, getpeername); }

std::string PeerNetwork(int socket) {
    if (const uint32_t host = PeerHost(socket)) return UdpAddress{host}.HostText();
    sockaddr_in6 address{};
    socklen_t size = sizeof address;
    getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size);
    std::memset(&address.sin6_addr.s6_addr[8], 0, 8);
    char text[INET6_ADDRSTRLEN] = "";
    inet_ntop(AF_INET6, &address.sin6_addr, text, sizeof text);
    return text;
}
