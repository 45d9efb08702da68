#pragma once

#include <cstdint>

// The IPv4 address at an end of a socket, as a number, also where an IPv6 socket wraps it up. 0 stands for none, and
// for all addresses of this machine.
uint32_t OwnHost(int socket);
uint32_t PeerHost(int socket);
