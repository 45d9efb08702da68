#pragma once

#include <cstdint>
#include <string>

// The IPv4 address at an end of a socket, as a number, also where an IPv6 socket wraps it up. 0 means that
// there is no IPv4 address, or that the socket listens on all.
uint32_t OwnHost(int socket);
uint32_t PeerHost(int socket);

// The other end's address as a text. Of an IPv6 address only the first half stays: a household has all the rest.
std::string PeerNetwork(int socket);
