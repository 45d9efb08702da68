#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "server/rooms/match_journal.h"

class RunningMatch;

// Who has come in which place of a battle. Whoever has lost gets the worst free place, once. When only one player is
// left without a place, he gets the first.
class BattlePlaces {
public:
    bool Has(int64_t playerId) const { return _places.contains(playerId); }
    void TakeUp(const BattlePlace& place) { _places[place.playerId] = place.place; }  // Given by an earlier server.

    // Places all who have lost by now. If `reporterId` counts as lost by his silence, he gets the best of these places.
    std::vector<BattlePlace> PlaceTheLost(const RunningMatch& battle, int64_t reporterId);

    // For players who have lost together, or for one who gives up. Gives their new places, too.
    std::vector<BattlePlace> PlaceLast(const RunningMatch& battle, std::vector<int64_t> players);

private:
    std::map<int64_t, int> _places;  // By player.
};
