#include "sim/core/match_setup.h"

#include <algorithm>

const MatchPlayer* MatchSetup::FindPlayer(int64_t playerId) const {
    const auto player = std::ranges::find(players, playerId, &MatchPlayer::playerId);
    return player == players.end() ? nullptr : &*player;
}

int MatchSetup::TeamOf(int64_t playerId) const {
    const MatchPlayer* player = FindPlayer(playerId);
    return player ? int(player - players.data()) : 0;
}
