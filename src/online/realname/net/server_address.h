#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/task/task.h"
#include "engine/text/named_enum.h"

class SafeDNSResolver;

// The game-service servers. The login server knows the addresses of the others.
ENUM(ServerType, sdk, file, login, gateway);

// The address of a game-service server. The port is for plain HTTP; for HTTPS, add 10000.
struct ServerAddress {
    std::string ip;  // An IP address or a host name. An IPv6 address has brackets.
    uint16_t port = 0;

    std::string ToString() const;  // For example "host:8362".
    bool operator==(const ServerAddress&) const = default;
};

namespace IPUtil {

// Nullopt if the text is not "host:port".
std::optional<ServerAddress> ParseToIP_Port(std::string_view data);

// Returns the first IPv4 address of a host name, or "".
Task<std::string> GetHostAddresses(SafeDNSResolver& resolver, std::string hostNameOrAddress);

}  // namespace IPUtil
