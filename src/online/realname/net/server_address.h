#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/task/task.h"
#include "engine/text/named_enum.h"

class SafeDNSResolver;

// The game-service servers. The sdk server knows the identities, the login server where the others are.
ENUM(ServerType, sdk, file, login, gateway);

// Where a game-service server is. The port is that of plain HTTP: over HTTPS it is 10000 above.
struct ServerAddress {
    std::string ip;  // Or a name; an IPv6 address in its brackets.
    uint16_t port = 0;

    std::string ToString() const;  // "host:8362"
    bool operator==(const ServerAddress&) const = default;
};

namespace IPUtil {

// Nullopt for what is no "host:port".
std::optional<ServerAddress> ParseToIP_Port(std::string_view data);

// The first IPv4 address of a name; empty when it has none.
Task<std::string> GetHostAddresses(SafeDNSResolver& resolver, std::string hostNameOrAddress);

}  // namespace IPUtil
