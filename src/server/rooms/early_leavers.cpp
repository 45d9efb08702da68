#include "server/rooms/early_leavers.h"

#include <set>
#include <string>

// A leave does not count if all other players come from one other address, because they may be a stranger's accounts.
void EarlyLeavers::Note(int64_t playerId, const std::vector<int64_t>& members, int64_t now) {
    const uint32_t own = _findHost(playerId);
    std::set<uint32_t> others;
    for (const int64_t member : members) {
        if (member != playerId) others.insert(_findHost(member));
    }
    if (others.size() == 1 && !others.contains(own)) return;
    _byHost.TakeAhead(std::to_string(own), now);
    _byPlayer.TakeAhead(std::to_string(playerId), now);
}

// Both quotas are needed: friends sometimes start a battle over, and a stranger has neighbours.
bool EarlyLeavers::Has(int64_t playerId, int64_t now) {
    return _byHost.Take(std::to_string(_findHost(playerId)), now, 0) > 0 &&
           _byPlayer.Take(std::to_string(playerId), now, 0) > 0;
}
