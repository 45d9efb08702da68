#pragma once

#include <cstdint>
#include <optional>
#include <string>

// The IPv4 address of a host, as in UdpAddress, by its name or its number. It asks the network, so it may take seconds.
std::optional<uint32_t> FindHost(const std::string& name);
