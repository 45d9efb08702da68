/*
 * Asks the system's resolver for a name and returns the IPv4 addresses as numbers in host byte
 * order.
 */
#include "engine/net/host_lookup.h"

#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>

std::vector<uint32_t> FindHosts(const std::string& name) {
    // Without a socket type, getaddrinfo may list the same address once for each type.
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0) return {};
    std::vector<uint32_t> hosts;
    for (const addrinfo* next = found; next; next = next->ai_next)
        hosts.push_back(ntohl(reinterpret_cast<const sockaddr_in*>(next->ai_addr)->sin_addr.s_addr));
    freeaddrinfo(found);
    return hosts;
}
