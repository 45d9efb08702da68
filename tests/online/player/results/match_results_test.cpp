#include "online/player/results/match_results.h"

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/match_rules.h"
#include "online/backend/user_info_client.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/player_fixture.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/building/building_events.h"
#include "sim/core/data_paths.h"
#include "sim/core/game_timer.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/match/match_version.h"
#include "sim/match/match_view.h"
#include "sim/match/run_saver.h"
#include "sim/units/progress/level_up_model.h"

namespace match_results_test {

using Key = UserRemoteDataUtils::Key;
using Loses = LossyRoad::Loses;

struct MatchResultsTest : PlayerFixture {
    ~MatchResultsTest() override { match.reset(); }

    // Plays a match that is saved and then ends.
    const MatchView& Play(bool win, GameMapType type = GameMapType::FreeMap) {
        const bool isEndless = type == GameMapType::EndlessMap;
        startTime += 100;
        match.reset();
        match.emplace(*app,
                      MatchSetup{.mapType = type,
                                 .savePathType = isEndless ? GameSavePathType::Endless : GameSavePathType::Normal,
                                 .startTime = startTime},
                      room);
        match->Start();
        match->Update(0.1);
        app->Await(match->Need<RunSaver>().OnSaveDocuments());
        std::filesystem::remove_all(machine / "before");
        CopyFolder(machine / "player", machine / "before");
        GameOverArg end = {win};
        match->Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
        return view.emplace(*match);
    }

    // Ends the game at once. The files in `reverted` return to their state before the end of the match.
    void Kill(const std::vector<std::string>& reverted = {}) {
        match.reset();
        app.reset();
        for (const std::string& name : reverted) {
            std::filesystem::remove_all(machine / "player" / name);
            std::filesystem::copy(machine / "before" / name, machine / "player" / name,
                                  std::filesystem::copy_options::recursive);
        }
    }

    bool HasRun(GameSavePathType run) { return app->Await(app->Need<DataCenter>().LoadSaveAsync(run)).has_value(); }
    bool HasResultFile(const std::string& extension) const {
        const auto folder = machine / "player/servers/embedded/results/1";
        return std::filesystem::exists(folder / (std::to_string(startTime) + extension));
    }
    std::string PaidAfterTheMenuOpened() {
        app->Await(Account().Need<PlayerAccount>().Refresh());
        return server.Sql("SELECT count(*) FROM results");
    }

    // Begins a match in the player's room after Bob has joined it. Returns its seed.
    int BeginRoomMatch() {
        RawClient bob{.port = server.Port(),
                      .headers = fmt::format("{}: {}\r\n", MatchRulesHeader, MatchRules(app->Need<Configurator>()))};
        bob.Keep(bob.CallAsGuest(""));
        bob.Request("POST", UserInfoApi::AddUserInfo.path, R"({"name":"Bob"})");
        bob.Request("POST", fmt::format("{}?roomId=1", GameMatchApi::JoinRoomById.path));
        const auto& rooms = app->Need<GameMatchClient>();
        EXPECT_TRUE(app->Await(rooms.StartRoomGameAsync()).IsOk());
        return app->Await(rooms.CheckRoomInfoAsync(1)).Unwrap().RandomSeed;
    }

    int Remote(Key key) { return Account().Need<UserRemoteDataUtils>().GetInt(key); }

    int64_t startTime = 1'699'999'000;
    LocalServer room;
    std::optional<Match> match;
    std::optional<MatchView> view;
};

TEST_F(MatchResultsTest, AWinIsPaidAndCountedOnceWhereverTheGameEnds) {
    struct Crash {
        const char* when;
        bool wasSent;
        std::vector<std::string> notYetOnTheDisk;
    };
    int wins = 0;
    for (const Crash& crash : {Crash{"the backend has paid, but its answer was lost", true},
                               Crash{"it is not sent yet", false}, Crash{"its run is not gone yet", false, {"Save"}},
                               Crash{"it is not counted yet", false, {"Save", "Preferences.json"}}}) {
        SCOPED_TRACE(crash.when);
        auto& results = Start().Need<MatchResults>();
        const GameEndResult result = app->Await(results.FinishMatch(Play(true)));
        EXPECT_TRUE(HasResultFile(".json"));
        EXPECT_FALSE(HasRun(GameSavePathType::Normal));
        road.Lose(GameApi::OnGameEnd, Loses::Replies);
        if (crash.wasSent) app->Await(results.Send(result, Hints::Shown));

        Kill(crash.notYetOnTheDisk);
        road.Lose(GameApi::OnGameEnd, Loses::Nothing);
        Start();
        EXPECT_EQ(State().wins, ++wins);
        EXPECT_EQ(Remote(Key::GAME_WIN_COUNT), wins);
        EXPECT_EQ(Remote(Key::GAME_FINISH_COUNT), wins);
        EXPECT_FALSE(HasResultFile(".json") || HasRun(GameSavePathType::Normal));
        Kill();
    }
    EXPECT_EQ(server.Sql("SELECT count(*) FROM results"), "4\n");
}

// The scores stop at the tick that ended the match, although the match continues.
TEST_F(MatchResultsTest, TellsOfTheTickThatEndedTheMatch) {
    Start();
    const MatchView& over = Play(true);
    const Fix end = over.Read<GameTimer>().CurrentTime();
    match->Need<GameTimer>().SkipToTime(end + Fix(2));
    match->Need<LevelUpModel>().AddKillCount(1);
    const GameEndMessage told = CollectGameEndMessage(over, 1);
    EXPECT_EQ(told.GameTime, float(end));
    EXPECT_EQ(told.KillCount, 0);
}

// The first win reports a fixed list of achievements, and the second win another. The menu's guide relies on that.
TEST_F(MatchResultsTest, TheFirstWinsOpenAchievements) {
    auto& results = Start().Need<MatchResults>();
    const auto play = [&](bool win) {
        const GameEndResult result = app->Await(results.FinishMatch(Play(win)));
        EXPECT_TRUE(app->Await(results.Send(result, Hints::Shown)).Succeeded());
        std::vector<std::string> reported;
        for (const AchievementRecord& record : result.match->AchievementRecords)
            reported.push_back(fmt::format("{} {}", record.Target.value(), record.Count));
        return reported;
    };
    EXPECT_THAT(play(false), testing::IsEmpty());
    EXPECT_THAT(play(true), testing::ElementsAre("forest 1", "rain 1"));
    EXPECT_THAT(play(true), testing::ElementsAre("enemy_0 1650", "enemy_1 50"));
    EXPECT_THAT(play(true), testing::Contains("0 1"));  // The achievement for winning a match with hero 0.
    EXPECT_EQ(State().achievements.at(0).Target, "forest");
}

TEST_F(MatchResultsTest, ALateOneDeletesNoNewerTown) {
    auto& results = Start().Need<MatchResults>();
    const GameEndResult won = app->Await(results.FinishMatch(Play(true)));
    Play(false);  // Saves the player's next town.
    EXPECT_TRUE(app->Await(results.Send(won, Hints::Hidden)).Succeeded());
    EXPECT_TRUE(HasRun(GameSavePathType::Normal));
}

// A server of another version may not know the map.
TEST_F(MatchResultsTest, ARefusedOneIsSentAgainOnlyByTheNextStart) {
    road.Refuse(GameApi::OnGameEnd, ErrorKind::NO_MAP_CONFIG);
    auto& results = Start().Need<MatchResults>();
    const GameEndResult result = app->Await(results.FinishMatch(Play(true)));
    EXPECT_TRUE(MatchResults::IsRefused(app->Await(results.Send(result, Hints::Shown)).error));
    EXPECT_TRUE(HasResultFile(".refused"));
    app->Await(Account().Need<PlayerAccount>().Refresh());
    EXPECT_EQ(road.CountRequests(GameApi::OnGameEnd), 1);
    Kill();
    road.Lose(GameApi::OnGameEnd, Loses::Nothing);
    Start();
    EXPECT_EQ(State().wins, 1);
    EXPECT_FALSE(HasResultFile(".json") || HasResultFile(".refused"));
}

TEST_F(MatchResultsTest, OneThatWasSealedBeforeTheClockChangedWaits) {
    auto& results = Start().Need<MatchResults>();
    road.Answer(ClientVersionApi::GetTimeStamp, server.clock.UtcNow().UnixSeconds() - 3600);
    const GameEndResult result = app->Await(results.FinishMatch(Play(true)));
    EXPECT_FALSE(app->Await(results.Send(result, Hints::Shown)).Succeeded());
    EXPECT_TRUE(HasResultFile(".json"));
}

// The server accepts only a limited number of results at once.
TEST_F(MatchResultsTest, ManyThatWaitAreAllPaidInTheEnd) {
    Start();
    GameEndResult result = {.match = GameEndMessage()};
    for (int played = 1; played <= 110; ++played) {
        result.match->GameStartTime = startTime + played;
        WriteFile(machine / "player/servers/embedded/results/1" / fmt::format("{}.json", startTime + played),
                  WriteJson(result));
    }
    EXPECT_EQ(PaidAfterTheMenuOpened(), "100\n");
    EXPECT_EQ(road.CountRequests(GameApi::OnGameEnd), 101) << "it does not insist";
    EXPECT_LE(road.CountRequests(UserPaymentApi::GetUserAssets), 5) << "nor is the account fetched for each";
    server.clock.Advance(std::chrono::minutes(10));
    EXPECT_EQ(PaidAfterTheMenuOpened(), "110\n");
    EXPECT_TRUE(std::filesystem::is_empty(machine / "player/servers/embedded/results/1"));
}

TEST_F(MatchResultsTest, OneThatCannotBeReadOrSentHoldsBackNoOther) {
    Start();
    std::vector<std::string> hints;
    app->Need<ServerUtils>().OnHint.Listen(*app, [&](const std::string& hint) { hints.push_back(hint); });
    const auto folder = machine / "player/servers/embedded/results/1";
    GameEndResult result = {.match = GameEndMessage()};
    for (const char* name : {"1", "2", "3", "4"}) {
        ++result.match->GameStartTime;
        WriteFile(folder / (std::string(name) + ".json"), WriteJson(result));
    }
    const std::string notNow = ReadFile(folder / "2.json").value();
    WriteFile(folder / "1.json", R"({"match":)");
    std::filesystem::remove(folder / "2.json");
    std::filesystem::create_symlink("2.json", folder / "2.json");  // A link to itself, which cannot be read.
    road.On(GameApi::OnGameEnd, [this](const PeerRequest& request) {
        const bool isFirst = road.CountRequests(GameApi::OnGameEnd) == 1;
        return isFirst ? PeerAnswer::Status(500, "") : road.Forward(request);
    });
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n");
    EXPECT_TRUE(std::filesystem::exists(folder / "1.damaged") && std::filesystem::exists(folder / "3.json"));
    EXPECT_THAT(hints, testing::ElementsAre("有对局记录已损坏，可能无法领取其奖励"));

    std::filesystem::remove(folder / "2.json");
    WriteFile(folder / "2.json", notNow);
    EXPECT_EQ(PaidAfterTheMenuOpened(), "3\n");
    EXPECT_EQ(hints.size(), 1u);
}

// A cloud service names such copies "1699999000 (conflicted copy).json".
TEST_F(MatchResultsTest, CopiesUnderOtherNamesAreNotSentForever) {
    Start();
    GameEndResult result = {.match = GameEndMessage(), .roomSeed = 5};
    result.match->GameStartTime = startTime;
    const auto folder = machine / "player/servers/embedded/results/1";
    for (const char* name : {"0.json", "1 (conflicted copy).json", "5 (conflicted copy).unfinished"})
        WriteFile(folder / name, WriteJson(result));
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n");
    EXPECT_TRUE(std::filesystem::is_empty(folder));
}

// A room's id is its owner's player id, so all his rooms have the same id.
TEST_F(MatchResultsTest, AWaitingOneLeavesOnlyTheRoomOfItsMatch) {
    Start();
    const auto& rooms = app->Need<GameMatchClient>();
    const auto leavesRoomAfterResultOf = [&](int seed) {
        const int before = road.CountRequests(GameMatchApi::ExitRoomById);
        GameEndResult result = {.match = GameEndMessage(), .roomId = 1, .roomSeed = seed};
        result.match->GameStartTime = ++startTime;
        result.match->MapType = GameMapType::OnlineMap;
        WriteFile(machine / "player/servers/embedded/results/1" / fmt::format("{}.json", startTime), WriteJson(result));
        app->Await(Account().Need<PlayerAccount>().Refresh());
        EXPECT_FALSE(HasResultFile(".json"));
        return road.CountRequests(GameMatchApi::ExitRoomById) > before;
    };
    EXPECT_TRUE(app->Await(rooms.CreateRoomAsync(true)).IsOk());
    EXPECT_FALSE(leavesRoomAfterResultOf(5));

    const int seed = BeginRoomMatch();
    EXPECT_FALSE(leavesRoomAfterResultOf(seed + 1));
    GameEndResult late = {.match = GameEndMessage(), .roomId = 1, .roomSeed = seed + 1};  // The screen still sends it.
    late.match->GameStartTime = ++startTime;
    const int before = road.CountRequests(GameMatchApi::ExitRoomById);
    EXPECT_TRUE(app->Await(Account().Need<MatchResults>().Send(late, Hints::Shown)).Succeeded());
    EXPECT_EQ(road.CountRequests(GameMatchApi::ExitRoomById), before);
    EXPECT_TRUE(leavesRoomAfterResultOf(seed));
}

// After a slow call, he could be in the next room, which has the same id.
TEST_F(MatchResultsTest, ALateOneLeavesItsMatchBeforeASlowCallEnds) {
    Start();
    EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().CreateRoomAsync(true)).IsOk());
    GameEndResult late = {.match = GameEndMessage(), .roomId = 1, .roomSeed = BeginRoomMatch()};
    late.match->GameStartTime = ++startTime;
    road.HangOnce(UserInfoApi::FetchUserInfo);
    const auto slow = Account().Need<AccountCalls>().Fetch(Hints::Hidden, &UserInfoClient::FetchUserInfoAsync);
    Account().Need<MatchResults>().Send(late, Hints::Hidden);
    app->RunUntil([&] { return slow.Done() || road.CountRequests(GameMatchApi::ExitRoomById) > 0; });
    EXPECT_FALSE(slow.Done());
}

// Cooperative matches that the player leaves before the end. They are paid only if he cannot return.
struct UnfinishedMatches : MatchResultsTest {
    const MatchView& PlayInRoom(int seed, bool win = false) {
        const MatchSetup setup = {
            .mode = GameMode::Cooperation, .mapType = GameMapType::OnlineMap, .seed = seed, .startTime = ++startTime};
        match.reset();
        match.emplace(*app, setup, room = LocalServer());
        match->Start();
        match->Update(0.1);
        GameOverArg end = {true};
        if (win) match->Need<EventBus>().Dispatch<SET_GAME_OVER>(end);
        app->Need<LoadingManager>().RoomInfo = RoomInfo{.RoomId = 1, .RandomSeed = seed};
        return view.emplace(*match);
    }
    void Leave(int seed) { app->Await(Account().Need<MatchResults>().KeepUnfinished(PlayInRoom(seed))); }
    std::string PaidAfterTheMenuOpened() {
        app->Await(Account().Need<PlayerAccount>().Refresh());
        return server.Sql("SELECT count(*) FROM results");
    }
    bool KeepsNone() const { return std::filesystem::is_empty(machine / "player/servers/embedded/results/1"); }
};

TEST_F(UnfinishedMatches, CountWhenThereIsNothingToGoBackTo) {
    Start();
    EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().CreateRoomAsync(true)).IsOk());
    const int running = BeginRoomMatch();

    Leave(running + 1);
    Leave(running);
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n") << "of the two, one is gone";
    road.Lose(GameMatchApi::CheckGamingRoomExist, Loses::Requests);
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n") << "without an answer, the other may still run";
    road.Lose(GameMatchApi::CheckGamingRoomExist, Loses::Nothing);
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n") << "it still runs";
    server.Stop();
    server.LoseMatches();
    server.Start();
    EXPECT_EQ(PaidAfterTheMenuOpened(), "2\n");
    EXPECT_TRUE(KeepsNone());
    EXPECT_EQ(Remote(Key::GAME_FINISH_COUNT), 0) << "the menu must not console the player for a town that stood";
}

TEST_F(UnfinishedMatches, AreNotPaidWhenThePlayerGivesThemUpKnowingly) {
    Start();
    EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().CreateRoomAsync(true)).IsOk());
    Leave(BeginRoomMatch());
    auto& lobby = Account().Need<RoomLobby>();
    app->Need<Preferences>().SetString(PlayerKey(Account(), LoadingManager::LastConnectedRoomIdKey), "1");
    EXPECT_EQ(app->Await(lobby.CreateRoom(true)), ErrorKind::ROOM_IN_GAMING) << "the menu had not found it yet";
    auto& last = Account().Need<LastMatch>();
    last.AgreeToLeave(last.Running().value().RandomSeed);
    EXPECT_EQ(app->Await(lobby.CreateRoom(true)), ErrorKind::SUCCESS);
    EXPECT_EQ(PaidAfterTheMenuOpened(), "0\n");
    EXPECT_TRUE(KeepsNone());
}

TEST_F(UnfinishedMatches, AreNotPaidBesideTheirEnd) {
    Start();
    Leave(7);
    auto& results = Account().Need<MatchResults>();
    const GameEndResult end = app->Await(results.FinishMatch(PlayInRoom(7, true)));
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n") << "the game had ended before it was sent";
    EXPECT_EQ(State().wins, 1);
    EXPECT_TRUE(KeepsNone());

    app->Await(results.KeepUnfinished(*view));
    EXPECT_TRUE(KeepsNone()) << "it is still on the screen";
}

// The match ends while the game asks the server whether its earlier progress counts.
TEST_F(UnfinishedMatches, DoNotReplaceTheirEnd) {
    auto& files = Start().Need<ResultFiles>();
    Leave(7);
    const std::vector<GameEndResult> left = app->Await(files.ReadUnfinished());
    --startTime;  // PlayInRoom adds one: it is the same match.
    app->Await(Account().Need<MatchResults>().FinishMatch(PlayInRoom(7, true)));
    ASSERT_EQ(left.size(), 1u);
    EXPECT_FALSE(app->Await(files.Finish(left[0])));
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n");
    EXPECT_EQ(State().wins, 1);
    EXPECT_TRUE(KeepsNone());
}

// The player has won his match on another device. The backend has not heard of it yet.
struct MatchesOnTwoDevices : UnfinishedMatches {
    // Starts the other device with the same account.
    void ChangeDevice() {
        Kill();
        device = device == "player" ? "other" : "player";
        if (!std::filesystem::exists(machine / device)) {
            CopyFolder(machine / "player", machine / device);
            for (const char* own : {"results", "DeviceId"})
                std::filesystem::remove_all(machine / device / "servers/embedded" / own);
        }
        Start();
    }

    // Asks the server for the player's running match, as the game does before loading it. Returns its seed.
    int GoIntoMatch() {
        const RoomInfo found = app->Await(app->Need<GameMatchClient>().CheckGamingRoomExistAsync(1)).Unwrap();
        EXPECT_TRUE(app->Await(app->Need<GameClient>().MatchUserAsync({1})).IsOk());
        startTime = StartOf(found) - 1;
        return found.RandomSeed;
    }

    void WinElsewhereUnheard() {
        Start();
        EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().CreateRoomAsync(true)).IsOk());
        BeginRoomMatch();
        Leave(GoIntoMatch());
        ChangeDevice();
        app->Await(Account().Need<MatchResults>().FinishMatch(PlayInRoom(GoIntoMatch(), true)));
        EXPECT_TRUE(
            app->Await(app->Need<GameMatchClient>().CreateRoomAsync(true)).IsOk());  // Also leaves the match for good.
        EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().ExitRoomByIdAsync(1)).IsOk());
        ChangeDevice();
    }
};

TEST_F(MatchesOnTwoDevices, AreWonThoughTheOneThatWasLeftReportsFirst) {
    WinElsewhereUnheard();
    server.Stop();
    server.Start();
    EXPECT_EQ(PaidAfterTheMenuOpened(), "0\n");
    for (int change = 0; change < 2; ++change) {
        ChangeDevice();
        SCOPED_TRACE(device);
        EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n");
        EXPECT_EQ(State().wins, 1);
        EXPECT_TRUE(std::filesystem::is_empty(machine / device / "servers/embedded/results/1"));
    }
}

TEST_F(MatchesOnTwoDevices, ArePaidAsTheFirstOneLeftThemWhenTheOtherStaysAway) {
    WinElsewhereUnheard();
    EXPECT_EQ(PaidAfterTheMenuOpened(), "0\n");
    server.clock.Advance(std::chrono::hours(25));
    Kill();
    Start();
    EXPECT_EQ(PaidAfterTheMenuOpened(), "1\n");
    EXPECT_EQ(State().wins, 0);
}

TEST_F(MatchResultsTest, AnEndlessLevelIsWonOnceAndItsRunPaidOnce) {
    const auto run = [this]() -> const auto& { return Account().Need<EndlessDataManager>().EndlessLevelData(); };
    Start();
    const EndlessLevelCoins coins =
        app->Await(Account().Need<MatchResults>().FinishEndlessLevel(Play(true, GameMapType::EndlessMap)));
    EXPECT_GT(coins.Total(), 0);
    Kill({"Save/" + DataPaths::GetSaveKeyByType(GameSavePathType::Endless, false)});

    Start();
    EXPECT_FALSE(HasRun(GameSavePathType::Endless));
    EXPECT_EQ(run()->CurrentLevel, 1);
    EXPECT_EQ(run()->MoneyCount, coins.Total());

    auto& results = Account().Need<MatchResults>();
    const GameEndResult result = app->Await(results.FinishEndlessRun(&Play(false, GameMapType::EndlessMap)));
    road.Lose(GameApi::OnEndlessGameEnd, Loses::Replies);
    app->Await(results.Send(result, Hints::Shown));
    Kill({"Save"});
    road.Lose(GameApi::OnEndlessGameEnd, Loses::Nothing);
    Start();
    EXPECT_EQ(server.Sql("SELECT endless FROM results"), "1\n");
    EXPECT_FALSE(HasRun(GameSavePathType::Endless) || run());
}

}  // namespace match_results_test
