#include "server/http/socket_hosts.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>

#include "engine/net/udp_socket.h"

uint32_t HostOf(const sockaddr& address) {
    if (address.sa_family == AF_INET) return ntohl(reinterpret_cast<const sockaddr_in&>(address).sin_addr.s_addr);
    if (address.sa_family != AF_INET6) return 0;
    const in6_addr& v6 = reinterpret_cast<const sockaddr_in6&>(address).sin6_addr;
    if (IN6_IS_ADDR_LOOPBACK(&v6)) return INADDR_LOOPBACK;
    if (!IN6_IS_ADDR_V4MAPPED(&v6)) return 0;
    uint32_t host = 0;
    std::memcpy(&host, &v6.s6_addr[12], sizeof host);
    return ntohl(host);
}

uint32_t OwnHost(int socket) {
    union {
        sockaddr any;
        sockaddr_in6 largest;
    } address{};
    socklen_t size = sizeof address;
    return getsockname(socket, &address.any, &size) == 0 ? HostOf(address.any) : 0;
}

std::string NetworkOf(const sockaddr& address) {
    if (const uint32_t host = HostOf(address)) return UdpAddress{host}.HostText();
    if (address.sa_family != AF_INET6) return "";
    in6_addr network = reinterpret_cast<const sockaddr_in6&>(address).sin6_addr;
    std::memset(&network.s6_addr[8], 0, 8);
    char text[INET6_ADDRSTRLEN] = "";
    inet_ntop(AF_INET6, &network, text, sizeof text);
    return text;
}
