#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct sockaddr;

// The IPv4 address as a number, also where an IPv6 address wraps it up. 0 means that there is none, or that the socket
// listens on all.
uint32_t HostOf(const sockaddr& address);
uint32_t OwnHost(int socket);

// The address as a text. Of an IPv6 address only the first half stays: a household has all the rest.
std::string NetworkOf(const sockaddr& address);
int PortOf(const sockaddr& address);

// The network of this machine's own programs. How fast they connect and ask is not limited.
inline constexpr std::string_view OwnNetwork = "127.0.0.1";

// The IPv4 address at which others in its network reach this machine. Empty without a network.
std::string AddressOfThisMachine();
