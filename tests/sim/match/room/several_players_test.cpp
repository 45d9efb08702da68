#include <gmock/gmock.h>

#include <numeric>
#include <sstream>

#include "engine/files/folders.h"
#include "sim/building/building_model.h"
#include "sim/data/enemy_rows.h"
#include "sim/data/row_lookups.h"
#include "sim/match/match_end.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/match/test_room.h"
#include "sim/script/script.h"
#include "support/source_folder.h"

// Whole matches of several players, with the game's own tables. A script plays for each.

namespace several_players_test {

// With waves at four times the pace, so that a test takes seconds.
Configurator HurriedTables() {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    tables.Change<EnemyGenerateConfig>([](EnemyGenerateConfig& wave) {
        wave.time /= 4;
        wave.force_finish_time /= 4;
    });
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.moving_speed *= 3; });
    return tables;
}

// Whoever comes later has better cards.
MatchSetup SetupOf(const Configurator& tables, GameMode mode, int playerCount, int seed) {
    MatchSetup setup{.players = {}, .mode = mode, .mapType = GameMapType::OnlineMap, .mapId = 20, .seed = seed};
    for (int player = 1; player <= playerCount; ++player)
        setup.players.push_back({.PlayerId = player, .CardList = GetDefaultCards(tables, player - 1)});
    return setup;
}

struct ScriptedRoom : TestRoom {
    ScriptedRoom(const Configurator& tables, GameMode mode, const std::vector<std::string>& scriptNames, int seed = 3)
        : TestRoom(SetupOf(tables, mode, int(scriptNames.size()), seed), tables) {
        for (const std::string& name : scriptNames)
            scripts.emplace_back(SourceFolder() / "content/scripts" / (name + ".txt"));
        for (int player = 1; player <= PlayerCount(); ++player) Of(player).Start();
    }

    void Play() {
        for (int player = 1; player <= PlayerCount(); ++player) scripts[size_t(player - 1)].Run(tick, Of(player));
        Run();
        ++tick;
    }

    bool IsOver(int player) { return Of(player).Need<MatchEnd>().IsGameOver(); }

    std::vector<Script> scripts;
    int tick = 0;
};

// What all players share must be the same everywhere. Else it names the first value that is not.
testing::AssertionResult AreAlike(const std::string& first, const std::string& second) {
    std::istringstream lines(first), otherLines(second);
    for (std::string line, other; std::getline(lines, line) && std::getline(otherLines, other);) {
        if (line != other && !line.ends_with(" own")) return testing::AssertionFailure() << line << "\n" << other;
    }
    return testing::AssertionSuccess();
}

TEST(SeveralPlayers, FourAlliesWithDifferentCardsShareOneTownToItsEnd) {
    ScriptedRoom room(HurriedTables(), GameMode::Cooperation, {"match", "match", "match", "match"});
    while (!room.IsOver(1) && room.tick < 4000) {
        room.Play();
        for (int player = 2; player <= 4; ++player) {
            if (room.Of(player).Hash().SharedValue() != room.Of(1).Hash().SharedValue()) {
                ASSERT_TRUE(AreAlike(room.Of(1).Dump(), room.Of(player).Dump())) << "player " << player;
                FAIL() << "tick " << room.tick;
            }
        }
    }
    EXPECT_TRUE(room.IsOver(1));
    EXPECT_GT(room.Of(1).Need<BuildingModel>().GetBuildingList().size(), 10u);
    const auto& players = room.Of(1).Need<OnlinePlayerInfoManager>();
    for (int player = 1; player <= 4; ++player) {
        EXPECT_FALSE(players.IsPlayerTempLostConnection(player));
        EXPECT_GT(players.GetPlayerBasicInfo(player)->ResourceScore, 0);
    }
}

// Of a battle they share only what the manager keeps.
uint64_t HashOfBattle(Match& match) {
    StateHash hash;
    match.Need<BattleManager>().AddToHash(hash);
    match.Need<OnlinePlayerInfoManager>().AddToHash(hash);
    return hash.SharedValue();
}
std::string DumpOfBattle(Match& match) {
    StateDump dump;
    StateHash hash(dump);
    match.Need<BattleManager>().AddToHash(hash);
    return dump.Lines();
}

void ExpectOneBattle(ScriptedRoom& room) {
    for (int player = 2; player <= room.PlayerCount(); ++player) {
        if (HashOfBattle(room.Of(player)) == HashOfBattle(room.Of(1))) continue;
        ASSERT_TRUE(AreAlike(DumpOfBattle(room.Of(1)), DumpOfBattle(room.Of(player)))) << "player " << player;
        FAIL() << "tick " << room.tick;
    }
}

TEST(SeveralPlayers, ABattleEndsWithOneWinnerOnWhomAllAgree) {
    const Configurator tables = HurriedTables();
    for (const std::vector<std::string>& scripts : {std::vector<std::string>{"match", "idle"},
                                                    {"idle", "match", "careless"},
                                                    {"idle", "match", "careless", "match"}}) {
        SCOPED_TRACE(scripts.size());
        ScriptedRoom room(tables, GameMode::Battle, scripts);
        std::vector<int> players(scripts.size());
        std::iota(players.begin(), players.end(), 1);
        while (!std::ranges::all_of(players, [&](int player) { return room.IsOver(player); }) && room.tick < 8000) {
            for (const int player : players) {  // Each plays the newest card of his hand.
                const auto& battle = room.Of(player).Need<BattleManager>();
                if (room.tick % 100 == 10 * player)
                    battle.InputAddBattleCardToPlayingList(battle.GetOccupiedBattleCard(player)->back().Id);
            }
            room.Play();
            ASSERT_NO_FATAL_FAILURE(ExpectOneBattle(room));
        }
        const auto hasWon = [&](int player) { return room.Of(player).Need<MatchEnd>().IsGameWin(); };
        EXPECT_EQ(std::ranges::count_if(players, hasWon), 1);
        for (const int player : players) {
            EXPECT_TRUE(room.IsOver(player));
            EXPECT_EQ(room.Of(1).Need<BattleManager>().IsPlayerLost(player), !hasWon(player));
            EXPECT_FALSE(room.Of(1).Need<BattleManager>().GetPlayedCardList(player)->empty());
        }
    }
}

// The link is cut, or the game itself ends and starts again.

void CatchUp(ScriptedRoom& room, int player) {
    for (int frame = 0; frame < 500; ++frame) {
        room.Run();
        if (!room.Of(player).Need<FrameSyncService>().IsCatchingFrame()) return;
    }
    FAIL() << "he never catches up";
}

TEST(SeveralPlayers, WhoRejoinsAnAllianceFindsTheSameTown) {
    ScriptedRoom room(HurriedTables(), GameMode::Cooperation, {"match", "match"});
    while (room.tick < 700) room.Play();
    room.SetConnected(2, false);
    for (int frame = 0; frame < 50; ++frame) room.Run();
    room.SetConnected(2, true);
    CatchUp(room, 2);
    EXPECT_EQ(room.Of(2).Hash().SharedValue(), room.Of(1).Hash().SharedValue());

    room.Rejoin(2).Start();
    CatchUp(room, 2);
    EXPECT_EQ(room.Of(2).Hash().SharedValue(), room.Of(1).Hash().SharedValue());
}

TEST(SeveralPlayers, WhoRejoinsABattleFindsTheSameTownHandsAndRecords) {
    ScriptedRoom room(HurriedTables(), GameMode::Battle, {"match", "match"});
    while (room.tick < 700) room.Play();
    const std::string before = room.Of(2).Dump();
    room.Rejoin(2).Start();
    while (room.Of(2).Need<FrameSyncService>().CurrentFrameIndex() < room.tick - 1) room.Of(2).Update(0, 1);
    std::istringstream lines(before), again(room.Of(2).Dump());
    for (std::string line, other; std::getline(lines, line) && std::getline(again, other);) ASSERT_EQ(line, other);
    CatchUp(room, 2);
    for (int frame = 0; frame < 20; ++frame) room.Run();
    ExpectOneBattle(room);
}

}  // namespace several_players_test
