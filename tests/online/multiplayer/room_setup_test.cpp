#include "online/multiplayer/room_setup.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/files/folders.h"
#include "engine/record/json.h"
#include "sim/commands/random_commands.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/test_match.h"
#include "support/expected_log.h"

namespace room_setup_test {

Configurator TablesWithRooms() {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    tables.Set<MapConfig>({{.id = 0, .generators = {0}, .levels = {1}},
                           {.id = 1, .generators = {1, 2}, .levels = {0, 1}},
                           {.id = 2, .generators = {3}, .levels = {0}},
                           {.id = 3, .generators = {4}, .levels = {0}}});
    tables.Set<MultiPlayerMapConfig>(
        {{.id = 0, .map_list = {0, 1, 2}, .game_mode = GameMode::Cooperation, .max_player_count = 4},
         {.id = 1, .map_list = {3}, .game_mode = GameMode::Battle, .max_player_count = 2}});
    return tables;
}

RoomInfo RoomOf(int playerCount, GameMode mode, int seed = 1) {
    RoomInfo room{.RandomSeed = seed, .GamingMode = mode, .Difficulty = 2};
    for (int player = 1; player <= playerCount; ++player)
        room.PlayerList.push_back({.PlayerId = player, .HeroId = player});
    return room;
}

TEST(SetLoadScene, GivesAllMembersTheSameMatch) {
    const Configurator tables = TablesWithRooms();
    const MatchResult players = {{{.PlayerId = 1, .Name = "Alder", .CardList = {{.CardId = 4, .CardLevel = 2}}},
                                  {.PlayerId = 2, .Name = std::string(9000, 'B')}}};
    std::set<std::pair<int, int>> maps;
    for (int seed = 1; seed <= 40; ++seed) {
        const RoomInfo room = RoomOf(2, GameMode::Cooperation, seed);
        MatchSetup first = SetLoadScene(tables, room, players, 1).value();
        const MatchSetup second = SetLoadScene(tables, room, players, 2).value();
        EXPECT_EQ(std::exchange(first.localPlayerId, 2), 1);
        EXPECT_EQ(WriteJson(first), WriteJson(second));
        maps.insert({first.mapId, first.generatorIndex});
    }
    EXPECT_THAT(maps, testing::ElementsAre(std::pair(1, 1), std::pair(1, 2), std::pair(2, 3)));

    const MatchSetup battle = SetLoadScene(tables, RoomOf(2, GameMode::Battle), players, 1).value();
    EXPECT_TRUE(battle.IsBattleMode());
    EXPECT_EQ(battle.typedMapId, 1);
    EXPECT_EQ(battle.FindPlayer(2)->heroId, 2);
    EXPECT_EQ(battle.FindPlayer(2)->Name, std::string(12, 'B'));
    EXPECT_EQ(battle.FindPlayer(1)->CardList.at(0).Level, 2);
    EXPECT_FALSE(battle.randomBuffs.empty());
}

TEST(SetLoadScene, AboveTheLevelsOfAllMapsTheHighestCounts) {
    RoomInfo room = RoomOf(1, GameMode::Cooperation);
    room.DifficultyLevel = 40;
    for (room.RandomSeed = 1; room.RandomSeed <= 20; ++room.RandomSeed) {
        const MatchSetup setup = SetLoadScene(TablesWithRooms(), room, {{{.PlayerId = 1}}}, 1).value();
        EXPECT_LE(setup.mapId, 1);
        EXPECT_EQ(setup.difficultyLevel, 40);
    }
}

TEST(SetLoadScene, GivesNoneWithoutAMap) {
    const Configurator tables = TablesWithRooms();
    for (const RoomInfo& room : {RoomOf(5, GameMode::Cooperation), RoomOf(3, GameMode::Battle)}) {
        const ExpectedLog log("未筛选出合适的地图");
        EXPECT_FALSE(SetLoadScene(tables, room, {}, 1));
    }
    const ExpectedLog log("未筛选出合适的地图");
    const MatchResult crowd = {std::vector<MatchedPlayerInfo>(5, {.PlayerId = 1})};
    EXPECT_FALSE(SetLoadScene(tables, RoomOf(2, GameMode::Cooperation), crowd, 1));
}

// Every setup that SetLoadScene makes from random server data must be playable.
TEST(SetLoadScene, GivesNoMatchThatCannotBePlayed) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    const ExpectedLog noMap("未筛选出合适的地图"), noWave("No wave is made");
    RandomFields random(3);
    for (int round = 0, played = 0; played < 20; ++round) {
        ASSERT_LT(round, 10000) << played << " rooms could be played";
        RoomInfo room;
        MatchResult players;
        random.Fill(room);
        random.Fill(players);
        const std::optional<MatchSetup> setup = SetLoadScene(tables, room, players, random.Number());
        if (!setup) continue;
        ++played;
        SCOPED_TRACE(WriteJson(*setup));
        TestMatch match(*setup, {}, tables);
        match.Start();
        match.Run(20);
    }
}

}  // namespace room_setup_test
