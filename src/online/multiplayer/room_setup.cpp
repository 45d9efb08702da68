/*
 * Turns a room and its matched players into a MatchSetup. SetLoadScene seeds one SeededRandom with
 * the room's RandomSeed and takes its draws from it in a fixed order: table row, map, generator,
 * then buffs. Equal tables, rooms and player lists therefore give equal setups. Adding, dropping
 * or moving a draw changes the results of those after it.
 */
#include "online/multiplayer/room_setup.h"

#include <algorithm>
#include <vector>

#include "engine/base/log.h"
#include "engine/random/seeded_random.h"
#include "engine/text/strings.h"
#include "sim/core/consts.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/data/rows/map_rows.h"

namespace {

struct RoomMap {
    const MultiPlayerMapConfig* row;
    const MapConfig* map;
};

template <typename T>
const T& DrawFrom(const std::vector<T>& choices, SeededRandom& random) {
    // `choices` must not be empty, as the remainder would divide by zero; callers check this
    // first. The cast keeps the index from being negative. With 3 choices, a draw of 7 gives index
    // 1.
    return choices[size_t(random.Next()) % choices.size()];
}

// Returns the maps for a difficulty level. If no map has such a high level, returns those with the highest level.
std::vector<const MapConfig*> MapsFor(const Configurator& tables, const MultiPlayerMapConfig& row, int level) {
    std::vector<const MapConfig*> maps;
    int highest = 0;
    for (const int id : row.map_list) {
        const MapConfig* map = tables.Get<MapConfig>().At(id);
        // std::ranges::max below needs at least one level, so maps without levels are dropped here
        // along with unknown ids.
        if (!map || map->levels.empty()) continue;
        maps.push_back(map);
        highest = std::max(highest, std::ranges::max(map->levels));
    }
    // Levels {1, 2} and {1, 3} with level 5 give a highest of 3, so the second map stays. Only
    // levels above the highest are lowered: with level 2 and a single map of {1, 3}, the result is
    // empty.
    std::erase_if(maps, [wanted = std::min(level, highest)](const MapConfig* map) {
        return std::ranges::count(map->levels, wanted) == 0;
    });
    return maps;
}

std::optional<RoomMap> DrawMap(const Configurator& tables, const RoomInfo& room, SeededRandom& random) {
    std::vector<const MultiPlayerMapConfig*> rows;
    for (const MultiPlayerMapConfig& row : tables.Get<MultiPlayerMapConfig>()) {
        if (row.game_mode == room.GamingMode && row.max_player_count >= int(room.PlayerList.size()))
            rows.push_back(&row);
    }
    if (rows.empty()) return std::nullopt;
    // The row is final: if it has no map for the level, the other rows are not tried.
    const MultiPlayerMapConfig* row = DrawFrom(rows, random);

    const std::vector<const MapConfig*> maps = MapsFor(tables, *row, room.DifficultyLevel);
    if (maps.empty()) return std::nullopt;
    return RoomMap{row, DrawFrom(maps, random)};
}

LocalPlayerInfo PlayerOf(const RoomInfo& room, const MatchedPlayerInfo& matched) {
    LocalPlayerInfo player = {matched.PlayerId, matched.DivisionRank, matched.Level, matched.HeadIconIndex,
                              Miscs::LimitStringWithinLength(matched.Name, Consts::MaxUserNameLength).text};
    for (const UserCard& card : matched.CardList)
        player.CardList.push_back({card.CardId, card.CardLevel, card.CardExp});
    const auto member = std::ranges::find(room.PlayerList, matched.PlayerId, &PlayerInfo::PlayerId);
    // A matched player who is missing from the room's own list keeps the default heroId.
    if (member != room.PlayerList.end()) player.heroId = member->HeroId;
    player.highestDifficulty = room.Difficulty;
    return player;
}

}  // namespace

std::optional<MatchSetup> SetLoadScene(const Configurator& tables, const RoomInfo& room, const MatchResult& players,
                                       int64_t localPlayerId) {
    SeededRandom random(room.RandomSeed);
    const std::optional<RoomMap> drawn = DrawMap(tables, room, random);
    // DrawMap compared the row's limit with the room's list, but the match's list can be longer,
    // so it is checked again. The generators must not be empty for the draw below.
    if (!drawn || drawn->map->generators.empty() || int(players.PlayerList.size()) > drawn->row->max_player_count) {
        LogError("未筛选出合适的地图");
        return std::nullopt;
    }
    MatchSetup setup;
    setup.players.clear();
    for (const MatchedPlayerInfo& player : players.PlayerList) setup.players.push_back(PlayerOf(room, player));
    setup.localPlayerId = localPlayerId;
    // Must follow the loop above, which fills the list that is searched.
    if (!setup.FindPlayer(localPlayerId)) {
        LogWarning("The room's players are told without player {}", localPlayerId);
        return std::nullopt;
    }
    setup.mode = room.GamingMode;
    setup.mapType = GameMapType::OnlineMap;
    setup.mapId = drawn->map->id;
    setup.typedMapId = drawn->row->id;
    setup.generatorIndex = DrawFrom(drawn->map->generators, random);
    setup.seed = room.RandomSeed;
    setup.difficulty = room.Difficulty;
    setup.difficultyLevel = room.DifficultyLevel;
    // Captures the generator by reference, so the buff draws continue the sequence instead of
    // repeating earlier numbers.
    const auto next = [&] { return random.Next(); };
    setup.randomBuffs = setup.IsBattleMode()
                            ? RandomLeaderBuffList(tables, drawn->map->environment, next)
                            : RandomLeaderBuffList(tables, drawn->map->environment, next, room.Difficulty);
    return setup;
}
