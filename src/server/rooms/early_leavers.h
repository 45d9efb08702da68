#pragma once

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

#include "server/http/quota.h"

// Remembers who leaves battles in their first minute. With accounts that join each battle and leave it at once, a
// stranger could keep friends apart.
class EarlyLeavers {
public:
    using FindHost = std::function<uint32_t(int64_t playerId)>;  // The player's IPv4 address. 0 if it is unknown.
    explicit EarlyLeavers(FindHost findHost) : _findHost(std::move(findHost)) {}

    // Call this when the player leaves a battle with these members early. `now` is in seconds.
    void Note(int64_t playerId, const std::vector<int64_t>& members, int64_t now);
    // Whether the player may be such an account.
    bool Has(int64_t playerId, int64_t now);

private:
    const FindHost _findHost;
    Quota _byHost{4, 100};        // How often players from one address may leave early.
    Quota _byPlayer{0, 10 * 60};  // Each early leave counts for ten minutes.
};
