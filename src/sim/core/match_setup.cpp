/*
 * Searches the players' list one by one for each question: its order gives the team ids, the order
 * of the ids gives PlayerIndex.
 */
#include "sim/core/match_setup.h"

#include <algorithm>

bool LocalPlayerInfo::OwnsCard(int itemId) const {
    return std::ranges::count(CardList, itemId, &CardItemData::ItemId) > 0;
}

const LocalPlayerInfo* MatchSetup::FindPlayer(int64_t playerId) const {
    const auto player = std::ranges::find(players, playerId, &LocalPlayerInfo::PlayerId);
    return player == players.end() ? nullptr : &*player;
}

int MatchSetup::GetPlayerTeamId(int64_t playerId) const {
    const LocalPlayerInfo* player = FindPlayer(playerId);
    return player ? int(player - players.data()) : 0;
}

// Counts the smaller ids, so all peers agree whatever the order of their lists: among 30, 10 and
// 20, the player 20 gets 1.
int MatchSetup::PlayerIndex(int64_t playerId) const {
    const int64_t id = playerId == LocalPlayer ? localPlayerId : playerId;
    return int(std::ranges::count_if(players, [id](const LocalPlayerInfo& player) { return player.PlayerId < id; }));
}
