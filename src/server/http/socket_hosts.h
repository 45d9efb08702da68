#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct sockaddr;

// Return the IPv4 address as a number, even if an IPv6 address contains it. ::1 counts as 127.0.0.1. Return 0 if there
// is no IPv4 address, or if the socket listens on all addresses.
uint32_t HostOf(const sockaddr& address);
uint32_t OwnHost(int socket);

// The address as text. For IPv6 only its first half, because a household can use all addresses with that half.
std::string NetworkOf(const sockaddr& address);
int PortOf(const sockaddr& address);

// The network of this machine's own programs. Their connections and requests have no rate limit.
inline constexpr std::string_view OwnNetwork = "127.0.0.1";

// The IPv4 address at which others in its network reach this machine. Empty without a network.
std::string AddressOfThisMachine();
