/*
 * Plays matches on two to four simulated devices at once and checks that the state they share
 * stays equal. After a step of the room, each device's hash is compared with that of player 1, who
 * is never disconnected; the slower text dumps are made only when hashes differ, to name the line.
 * Alliances compare the shared part of the whole match, battles just the two managers that
 * HashOfBattle covers. The random tests draw their setup, outages and requests from generators
 * seeded with the round number. Other tests restart a device and expect it to reach the same state
 * again.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <numeric>
#include <random>
#include <sstream>

#include "engine/ecs/query.h"
#include "engine/files/folders.h"
#include "sim/building/building_model.h"
#include "sim/commands/command_sender.h"
#include "sim/commands/random_commands.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_end.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/match/scripted_room.h"

// Matches of several players. A script plays for each player.

namespace several_players_test {

// Compares the state that all players share. A failure shows the first line that differs.
testing::AssertionResult AreAlike(const std::string& first, const std::string& second) {
    // Lines that end in " own" hold a player's private state and may differ. Callers follow this
    // check with FAIL, so that differing hashes still fail the test when no shared line shows the
    // difference.
    std::istringstream lines(first), otherLines(second);
    for (std::string line, other; std::getline(lines, line) && std::getline(otherLines, other);) {
        if (line != other && !line.ends_with(" own")) return testing::AssertionFailure() << line << "\n" << other;
    }
    return testing::AssertionSuccess();
}

TEST(SeveralPlayers, FourAlliesWithDifferentCardsShareOneTownToItsEnd) {
    ScriptedRoom room(HurriedTables(), GameMode::Cooperation, {"match", "match", "match", "match"});
    // The limit on ticks ends a match that would go on for ever, and the check of IsOver below
    // then reports it.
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

// One script for each of the four players that RandomAlliance creates.
const std::vector<std::string> AllyScripts = {"match", "match", "careless", "match"};

// Set ROUNDS=100 for more matches, which are also longer.
int Rounds() {
    // The value is the number of rounds; atoi gives 0 for text that is not a number, and then no
    // round is played.
    const char* wanted = std::getenv("ROUNDS");
    return wanted ? std::atoi(wanted) : 1;
}
// Only the presence of ROUNDS counts here, so ROUNDS=1 plays a single round, but of up to 5000
// ticks.
int MostTicks() { return std::getenv("ROUNDS") ? 5000 : 1000; }

// Sends random requests. All devices must accept or refuse the same ones.
class Meddler {
public:
    // Gathers keys from four tables, so that a random text in a request names something from the
    // tables and gets past the simplest refusals.
    Meddler(const Configurator& tables, int seed) : _random(seed) {
        for (const BuildingConfig& building : tables.Get<BuildingConfig>()) _keys.push_back(building.key);
        for (const LabItemConfig& item : tables.Get<LabItemConfig>()) _keys.push_back(item.key);
        for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>())
            _keys.push_back(group.soldier_key_prefix);
        for (const ResourceConfig& resource : tables.Get<ResourceConfig>()) _keys.push_back(resource.key);
    }

    void Send(Match& match) {
        const TileIndex centre = match.Need<MapController>().GetMapCenter();
        // Picks one command type by counting down while all are visited: with left at 2, the first
        // two are passed over and the third sees 0. The counter then wraps around to its largest
        // value, so no later type matches.
        size_t left = _random() % std::tuple_size_v<AllCommands>;
        ForEachCommand([&](auto command) {
            using Command = decltype(command);
            // The countdown has to come first in this condition, as it must run for each type. If
            // the chosen type is one that is ruled out here or in the next line, this call sends
            // nothing.
            if (left-- != 0 || int(Command::Id) >= 1000 || !SenderOf({Command::Id, {}})) return;
            if (int(Command::Id) >= 200 && int(Command::Id) <= 202) return;
            ForEachField<Command>([&](auto field) { Fill(field.Of(command), centre); });
            match.Need<Commands>().Send(command);
        });
    }

private:
    template <typename T>
    void Fill(T& value, TileIndex centre) {
        // The order of the cases matters: bool is an integral type too and has to be caught before
        // the general numbers, and a string could be resized like the lists in the last case.
        if constexpr (std::is_same_v<T, TileIndex>) {
            // Mostly a tile at most 15 steps from the centre in each direction, where requests
            // have a chance to be accepted. One in 16 is replaced by any pair of numbers, negative
            // ones included.
            value = centre + TileIndex{int(_random() % 31) - 15, int(_random() % 31) - 15};
            if (_random() % 16 == 0) value = {int(_random()), int(_random())};
        } else if constexpr (std::is_same_v<T, bool>) {
            value = _random() % 2;
        } else if constexpr (std::integral<T>) {
            // The inner draw chooses the range, so that half of the numbers lie in 0 to 4 and the
            // others in 0 to 69. Small numbers are thus far more frequent.
            value = T(_random() % (_random() % 2 ? 5 : 70));
            // Two draws of 32 bits fill a 64-bit field; a narrower one keeps the low bits.
            if (_random() % 16 == 0) value = T(int64_t(_random()) << 32 | _random());  // No screen would send this.
        } else if constexpr (std::is_same_v<T, std::string>) {
            value = _keys[_random() % _keys.size()];
        } else if constexpr (std::is_same_v<T, std::optional<std::string>>) {
            // Half of the optional texts stay empty. For the others, emplace creates the text that
            // the inner call then fills.
            if (_random() % 2) Fill(value.emplace(), centre);
        } else if constexpr (Recorded<T>) {
            ForEachField<T>([&](auto field) { Fill(field.Of(value), centre); });
        } else {
            // What remains must be a list: it gets 0 to 3 elements, each filled by the rules for
            // its own type. A field type that fits no case does not compile.
            value.resize(_random() % 4);
            for (auto& element : value) Fill(element, centre);
        }
    }

    std::mt19937 _random;
    std::vector<std::string> _keys;
};

MatchSetup RandomAlliance(const Configurator& tables, std::mt19937& random) {
    // Gives 0 to limit - 1, so the limit must not be 0 and the tables read below need at least one
    // row.
    const auto below = [&](size_t limit) { return int(random() % limit); };
    MatchSetup setup{.players = {}, .mode = GameMode::Cooperation, .mapType = GameMapType::OnlineMap};
    // Gives a map from 20 to 23. The generator has to be one that this map lists, so whoever
    // changes the map later must choose it again.
    setup.mapId = 20 + below(4);
    setup.generatorIndex = tables.Get<MapConfig>().At(setup.mapId)->generators.front();
    setup.seed = below(1 << 30);
    setup.difficulty = below(tables.Get<DifficultyConfig>().Rows().size());
    setup.difficultyLevel = below(10);
    // The shift leaves 31 bits, so the number stays positive or zero as an int32_t. The difficulty
    // must be drawn before this call, which uses it.
    setup.randomBuffs = RandomLeaderBuffList(
        tables, tables.Get<MapConfig>().At(setup.mapId)->environment, [&] { return int32_t(random() >> 1); },
        setup.difficulty);
    std::vector<int64_t> order = {1, 2, 3, 4};
    // The players are listed in random order, so a position in the list does not tell a player's
    // id.
    std::ranges::shuffle(order, random);
    for (const int64_t player : order) {
        LocalPlayerInfo& info = setup.players.emplace_back(LocalPlayerInfo{.PlayerId = player});
        for (const ItemConfig& item : tables.Get<ItemConfig>()) {
            // Each item is a card of the player with a chance of two in three, at level 0 to 7.
            // The daily pool is drawn separately, so it can name items that are not among his
            // cards.
            if (below(3) > 0) info.CardList.push_back({.ItemId = item.id, .Level = below(8)});
            if (below(3) == 0) info.dailyCardPool.push_back(item.id);
        }
        info.heroId = below(tables.Get<HeroConfig>().Rows().size());
        info.Level = below(30);
        info.highestDifficulty = setup.difficulty;
    }
    return setup;
}

// One player joins late, and another loses his connection now and then.
TEST(SeveralPlayers, AnyAllianceSharesOneTown) {
    const Configurator tables = HurriedTables();
    for (int round = 0; round < Rounds(); ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        std::mt19937 random(round);
        ScriptedRoom room(RandomAlliance(tables, random), tables, AllyScripts);
        std::vector<Meddler> meddlers;
        // No seed occurs twice: round 0 uses 1 to 4, round 1 uses 5 to 8.
        for (int player = 1; player <= 4; ++player) meddlers.emplace_back(tables, round * 4 + player);
        // Player 4 stays away until a tick from 100 to 499, and must then catch up with all that
        // happened before.
        const int lateUntil = 100 + int(random() % 400);
        room.SetConnected(4, false);
        while (!room.IsOver(1) && room.tick < MostTicks()) {
            if (room.tick == lateUntil) room.SetConnected(4, true);
            // Player 3 drops out about once in 300 ticks and is back after about 50 on average.
            // When both draws hit in one tick, he is connected again at once.
            if (random() % 300 == 0) room.SetConnected(3, false);
            if (random() % 50 == 0) room.SetConnected(3, true);
            for (int player = 1; player <= 4; ++player) {
                if (random() % 4 == 0) meddlers[size_t(player - 1)].Send(room.Of(player));
            }
            room.Play();
            for (int player = 2; player <= 4; ++player) {
                Match& match = room.Of(player);
                // A device that is offline or still catching up shows an older frame, and its hash
                // would differ without any error. It is compared again once it has reached the
                // newest frame.
                if (match.Need<FrameSyncService>().CurrentFrameIndex() != room.tick - 1) continue;
                if (match.Hash().SharedValue() == room.Of(1).Hash().SharedValue()) continue;
                ASSERT_TRUE(AreAlike(room.Of(1).Dump(), match.Dump())) << "player " << player << " tick " << room.tick;
                FAIL() << "tick " << room.tick;
            }
        }
    }
}

// A hash of the two managers whose state all players of a battle share.
uint64_t HashOfBattle(Match& match) {
    StateHash hash;
    match.Need<BattleManager>().AddToHash(hash);
    match.Need<OnlinePlayerInfoManager>().AddToHash(hash);
    return hash.SharedValue();
}
// The hash writes the lines into the dump while it takes in the state. Only BattleManager is
// listed, so a difference in OnlinePlayerInfoManager is reported by the caller's FAIL.
std::string DumpOfBattle(Match& match) {
    StateDump dump;
    StateHash hash(dump);
    match.Need<BattleManager>().AddToHash(hash);
    return dump.Lines();
}

// Does not look at frame numbers, so all devices must have reached the same frame. An ASSERT
// leaves only this function; a caller in a loop needs ASSERT_NO_FATAL_FAILURE to stop as well.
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
        ScriptedRoom room(tables, GameMode::Battle, scripts, 6);
        std::vector<int> players(scripts.size());
        // Fills in the ids 1, 2, 3 and so on, since players are counted from 1.
        std::iota(players.begin(), players.end(), 1);
        while (!std::ranges::all_of(players, [&](int player) { return room.IsOver(player); }) && room.tick < 8000) {
            for (const int player : players) {  // Each player plays the card at the end of his hand.
                const auto& battle = room.Of(player).Need<BattleManager>();
                // Player 1 acts at ticks 10, 110, 210 and player 2 at 20, 120, 220, so no two
                // players play a card in the same tick. The hand must not be empty then, as back()
                // needs an element.
                if (room.tick % 100 == 10 * player)
                    battle.InputAddBattleCardToPlayingList(battle.GetOccupiedBattleCard(player)->back().Id);
            }
            room.Play();
            ASSERT_NO_FATAL_FAILURE(ExpectOneBattle(room));
        }
        const auto hasWon = [&](int player) { return room.Of(player).Need<MatchEnd>().IsGameWin(); };
        // Each device is asked about its own player, so two devices that both claim the victory
        // would be noticed.
        EXPECT_EQ(std::ranges::count_if(players, hasWon), 1);
        for (const int player : players) {
            EXPECT_TRUE(room.IsOver(player));
            // Player 1's device must know the fate of each player, and agree with what that
            // player's own device says.
            EXPECT_EQ(room.Of(1).Need<BattleManager>().IsPlayerLost(player), !hasWon(player));
            EXPECT_FALSE(room.Of(1).Need<BattleManager>().GetPlayedCardList(player)->empty());
        }
    }
}

// The test kills every enemy that is not invincible, and repairs only player 2's headquarters.
TEST(SeveralPlayers, NobodyOutlastsTheLastWaveOfABattle) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    Parameters parameters = tables.GetParameters();
    parameters.BATTLE_FINAL_ENEMY_WAVE_COUNT = 1;
    tables.Set<Parameters>({parameters});
    std::vector<EnemyGenerateConfig> waves = tables.Get<EnemyGenerateConfig>().Rows();
    // Keeps only the battle waves up to time 100; waves of other modes stay as they are.
    std::erase_if(waves, [](const EnemyGenerateConfig& wave) { return wave.mode == "battle" && wave.time > 100; });
    tables.Set(std::move(waves));

    for (const int mapId : {24, 25, 26}) {
        SCOPED_TRACE(mapId);
        MatchSetup setup = ScriptedRoom::SetupOf(tables, GameMode::Battle, 2, mapId);
        setup.mapId = mapId;
        // The generator must belong to the map that was just set.
        setup.generatorIndex = tables.Get<MapConfig>().At(mapId)->generators.front();
        ScriptedRoom room(setup, tables, {"idle", "idle"});
        while (!(room.IsOver(1) && room.IsOver(2)) && room.tick < 8000) {
            room.Play();
            BuildingDao& mended = *room.Of(2).Need<BuildingModel>().GetHeadquarter(Everybody);
            // Mended after each step, this headquarters can fall only if a single step takes all
            // its health. Player 1's gets no such help, which decides who wins.
            mended.health = mended.MaxHealth();
            for (const int player : {1, 2}) {
                Query<EnemyAttackComponent>(room.Of(player).Need<World>()).ForEach([](EnemyAttackComponent& enemy) {
                    // Each device has its own enemies, so they are killed on both. The invincible
                    // ones remain as the lasting threat.
                    if (!enemy.Invincible) enemy.Health = 0;
                });
            }
        }
        EXPECT_FALSE(room.Of(1).Need<MatchEnd>().IsGameWin());
        EXPECT_TRUE(room.Of(2).Need<MatchEnd>().IsGameWin());
    }
}

// One player loses his connection now and then, and another's game is restarted.
TEST(SeveralPlayers, AnyBattleIsTheSameForAll) {
    const Configurator tables = HurriedTables();
    for (int round = 0; round < Rounds(); ++round) {
        SCOPED_TRACE("round " + std::to_string(round));
        std::mt19937 random(round);
        MatchSetup setup = RandomAlliance(tables, random);
        setup.mode = GameMode::Battle;
        // Moves the maps 20 to 23 to the battle maps: 20 becomes 24, 21 becomes 25, and both 22
        // and 23 become 26, because the comparison counts as 1 for 23.
        setup.mapId += 4 - (setup.mapId == 23);
        // The generator drawn by RandomAlliance belongs to the former map.
        setup.generatorIndex = tables.Get<MapConfig>().At(setup.mapId)->generators.front();
        ScriptedRoom room(setup, tables, AllyScripts);
        std::vector<Meddler> meddlers;
        for (int player = 1; player <= 4; ++player) meddlers.emplace_back(tables, round * 4 + player);
        // With 1000 ticks at most, the restart falls on a tick from 100 to 599.
        const int restart = 100 + int(random() % (MostTicks() / 2));
        while (!room.IsOver(1) && room.tick < MostTicks()) {
            if (random() % 300 == 0) room.SetConnected(3, false);
            if (random() % 50 == 0) room.SetConnected(3, true);
            for (int player = 1; player <= 4; ++player) {
                if (random() % 4 == 0) meddlers[size_t(player - 1)].Send(room.Of(player));
                const auto& manager = room.Of(player).Need<BattleManager>();
                const auto& hand = *manager.GetOccupiedBattleCard(player);
                // A hand can be empty here, and the remainder by its size would then divide by
                // zero.
                if (random() % 100 == 0 && !hand.empty())
                    manager.InputAddBattleCardToPlayingList(hand[random() % hand.size()].Id);
                if (random() % 200 == 0) manager.InputRemoveBattleCardFromPlayingList();
            }
            room.Play();
            if (room.tick == restart && !room.IsOver(2)) {
                // Player 2 is never disconnected in this test, so this dump shows the newest
                // frame. The restarted game is brought up to the same frame before the two are
                // compared.
                const std::string before = room.Of(2).Dump();
                room.Rejoin(2).Start();
                while (room.Of(2).Need<FrameSyncService>().CurrentFrameIndex() < room.tick - 1) room.Of(2).Update(0, 1);
                // Unlike AreAlike, this compares the " own" lines too: a player must also get back
                // what only he can see.
                std::istringstream lines(before), again(room.Of(2).Dump());
                for (std::string line, other; std::getline(lines, line) && std::getline(again, other);)
                    ASSERT_EQ(line, other) << "restart at " << restart;
            }
            for (int player = 2; player <= 4; ++player) {
                Match& match = room.Of(player);
                // Player 3 may be behind after an outage, so ExpectOneBattle, which does not check
                // for this, cannot be used here.
                if (match.Need<FrameSyncService>().CurrentFrameIndex() != room.tick - 1) continue;
                if (HashOfBattle(match) == HashOfBattle(room.Of(1))) continue;
                ASSERT_TRUE(AreAlike(DumpOfBattle(room.Of(1)), DumpOfBattle(match))) << player << " " << room.tick;
                FAIL() << "tick " << room.tick;
            }
        }
    }
}

TEST(SeveralPlayers, WhoRejoinsAnAllianceFindsTheSameTown) {
    ScriptedRoom room(HurriedTables(), GameMode::Cooperation, {"match", "match"});
    while (room.tick < 700) room.Play();
    // First the running game misses 50 frames and has to make up for them; further down, it is
    // started anew and has to go through the whole match again.
    room.SetConnected(2, false);
    for (int frame = 0; frame < 50; ++frame) room.Run();
    room.SetConnected(2, true);
    // Hashes can be compared only at the same frame, so the test stops here if player 2 does not
    // catch up.
    ASSERT_TRUE(room.CatchUp(2));
    EXPECT_EQ(room.Of(2).Hash().SharedValue(), room.Of(1).Hash().SharedValue());

    room.Rejoin(2).Start();
    ASSERT_TRUE(room.CatchUp(2));
    EXPECT_EQ(room.Of(2).Hash().SharedValue(), room.Of(1).Hash().SharedValue());
}

TEST(SeveralPlayers, WhoRejoinsABattleFindsTheSameTownHandsAndRecords) {
    ScriptedRoom room(HurriedTables(), GameMode::Battle, {"match", "match"});
    while (room.tick < 700) room.Play();
    // Holds player 2's private lines as well, which ExpectOneBattle at the end would not compare.
    const std::string before = room.Of(2).Dump();
    room.Rejoin(2).Start();
    while (room.Of(2).Need<FrameSyncService>().CurrentFrameIndex() < room.tick - 1) room.Of(2).Update(0, 1);
    std::istringstream lines(before), again(room.Of(2).Dump());
    for (std::string line, other; std::getline(lines, line) && std::getline(again, other);) ASSERT_EQ(line, other);
    ASSERT_TRUE(room.CatchUp(2));
    // Some more frames show that the restored game not only looks the same but also goes on in the
    // same way.
    for (int frame = 0; frame < 20; ++frame) room.Run();
    ExpectOneBattle(room);
}

}  // namespace several_players_test
