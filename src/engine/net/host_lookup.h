#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The IPv4 addresses of a host, as in UdpAddress, by its name or its number. Empty for an unknown one. It asks the
// network, so it may take seconds.
std::vector<uint32_t> FindHosts(const std::string& name);
