#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct sockaddr;

// The IPv4 address as a number, or 0 if there is none. ::1 counts as 127.0.0.1.
uint32_t HostOf(const sockaddr& address);
// The socket's own IPv4 address as a number. 0 if it has none or listens on all addresses.
uint32_t OwnHost(int socket);

// The address as text. An IPv6 address is cut to its first half, which identifies the network.
std::string NetworkOf(const sockaddr& address);
int PortOf(const sockaddr& address);

// The network of callers over loopback. HttpListener sets no rate limit for their connections and requests.
inline constexpr std::string_view OwnNetwork = "127.0.0.1";

// This machine's IPv4 address in the local network, or that of a tunnel such as a VPN if there is no other. Empty
// without a network.
std::string AddressOfThisMachine();
