#include "server/rooms/battle_places.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "server/rooms/room_server.h"

// Places all players who have lost or whose headquarters has fallen, from the worst place upwards.
std::vector<BattlePlace> BattlePlaces::PlaceTheLost(const RunningMatch& battle, int64_t reporterId) {
    constexpr int SameMoment = 10;  // In frames. Players whose headquarters fall this close together share a place.
    std::vector<BattlePlace> given;
    const auto placeLast = [&](std::vector<int64_t> players) {
        std::ranges::copy(PlaceLast(battle, std::move(players)), std::back_inserter(given));
    };
    std::multimap<int, int64_t> fallen;  // By frame.
    for (const PlayerInfo& member : battle.Room().PlayerList) {
        if (const std::optional<int> frame = battle.FellAt(member.PlayerId))
            fallen.emplace(*frame, member.PlayerId);
        else if (member.PlayerId != reporterId && battle.IsLost(member.PlayerId))
            placeLast({member.PlayerId});
    }
    while (!fallen.empty()) {
        const auto later = fallen.upper_bound(fallen.begin()->first + SameMoment);
        std::vector<int64_t> together;
        for (auto fall = fallen.begin(); fall != later; fall = fallen.erase(fall)) together.push_back(fall->second);
        placeLast(std::move(together));
    }
    // The reporting player is still online, so he gets a better place than the others who have lost. PlaceLast skips
    // him if he already has a place.
    if (battle.IsLost(reporterId)) placeLast({reporterId});
    return given;
}

std::vector<BattlePlace> BattlePlaces::PlaceLast(const RunningMatch& battle, std::vector<int64_t> players) {
    std::erase_if(players, [this](int64_t player) { return Has(player); });
    if (players.empty()) return {};
    const std::vector<PlayerInfo>& members = battle.Room().PlayerList;
    const int sharing = int(players.size()), all = int(members.size());
    const int last = all - int(_places.size()) - sharing;
    const bool isTooEarly = battle.NewestFrame() < ShortestBattle;
    std::vector<BattlePlace> given;
    const auto give = [&](int64_t player, int place, int shared) {
        _places[player] = place;
        given.push_back({battle.Room().RoomId, player, place, all, shared, isTooEarly});
    };
    for (const int64_t player : players) give(player, last, sharing);
    for (const PlayerInfo& member : members) {
        if (last == 1 && !Has(member.PlayerId)) give(member.PlayerId, 0, 1);
    }
    return given;
}
