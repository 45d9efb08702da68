#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The IPv4 addresses of a host, as in UdpAddress. Empty if the host is unknown. Blocks, perhaps for seconds.
std::vector<uint32_t> FindHosts(const std::string& name);
