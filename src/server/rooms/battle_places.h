#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "server/rooms/match_journal.h"

class RunningMatch;

// The places of a battle's players. Each player who loses gets the worst free place, and keeps it. When only one player
// is left without a place, he gets the first.
class BattlePlaces {
public:
    bool Has(int64_t playerId) const { return _places.contains(playerId); }
    void TakeUp(const BattlePlace& place) { _places[place.playerId] = place.place; }  // A place from before a restart.

    std::vector<BattlePlace> PlaceTheLost(const RunningMatch& battle, int64_t reporterId);

    // Places players who lost together, or one who gives up. Returns all new places, the winner's included.
    std::vector<BattlePlace> PlaceLast(const RunningMatch& battle, std::vector<int64_t> players);

private:
    std::map<int64_t, int> _places;  // By player.
};
