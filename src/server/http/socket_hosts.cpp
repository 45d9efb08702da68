#include "server/http/socket_hosts.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>

#include "engine/net/udp_socket.h"

namespace {

// Connects a UDP socket to a distant address, and reads its own. This sends nothing. Returns 0 if no route leads there.
uint32_t AddressTowardsInternet() {
    constexpr uint32_t Elsewhere = 0xC0000201;  // 192.0.2.1, reserved for documentation.
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (probe < 0) return 0;
    sockaddr_in far{};
    far.sin_family = AF_INET;
    far.sin_addr.s_addr = htonl(Elsewhere);
    far.sin_port = htons(9);
    const bool hasWay = connect(probe, reinterpret_cast<const sockaddr*>(&far), sizeof far) == 0;
    const uint32_t own = hasWay ? OwnHost(probe) : 0;
    close(probe);
    return own;
}

}  // namespace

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

int PortOf(const sockaddr& address) {
    const bool isIpv6 = address.sa_family == AF_INET6;
    return ntohs(isIpv6 ? reinterpret_cast<const sockaddr_in6&>(address).sin6_port
                        : reinterpret_cast<const sockaddr_in&>(address).sin_port);
}

std::string AddressOfThisMachine() {
    const uint32_t outward = AddressTowardsInternet();
    uint32_t own = 0;
    ifaddrs* interfaces = nullptr;
    getifaddrs(&interfaces);
    for (const ifaddrs* each = interfaces; each; each = each->ifa_next) {
        const unsigned kind = each->ifa_flags & (IFF_RUNNING | IFF_LOOPBACK | IFF_POINTOPOINT);
        const uint32_t host = each->ifa_addr && kind == IFF_RUNNING ? HostOf(*each->ifa_addr) : 0;
        if (host && (!own || host == outward)) own = host;
    }
    freeifaddrs(interfaces);
    if (!own) own = outward;
    return own ? UdpAddress{own}.HostText() : "";
}
