#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <vector>

#include "server/rooms/match_journal.h"

class RunningMatch;

inline constexpr int ShortestBattle = 600;  // In frames: a minute. Shorter battles bring nobody stars.

// The players' places in a battle. They are given from the worst upwards, as players lose.
class BattlePlaces {
public:
    bool Has(int64_t playerId) const { return _places.contains(playerId); }
    // False if several players share the first place.
    bool HasWon(int64_t playerId) const {
        const auto isFirst = [](const auto& place) { return place.second == 0; };
        return Has(playerId) && _places.at(playerId) == 0 && std::ranges::count_if(_places, isFirst) == 1;
    }
    // Restores a place after a restart of the server.
    void TakeUp(const BattlePlace& place) { _places[place.playerId] = place.place; }

    std::vector<BattlePlace> PlaceTheLost(const RunningMatch& battle, int64_t reporterId);

    // Places players who lost together, and then the winner if only he is left. Returns the new places.
    std::vector<BattlePlace> PlaceLast(const RunningMatch& battle, std::vector<int64_t> players);

private:
    std::map<int64_t, int> _places;  // The key is the player's id. Place 0 is the best.
};
