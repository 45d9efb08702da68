#include "online/multiplayer/room_lobby.h"

#include <atomic>

#include "engine/files/preferences.h"
#include "engine/object/scenes.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_match_client.h"
#include "online/backend/game_messages.h"
#include "online/backend/match_rules.h"
#include "online/multiplayer/last_match.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/player_fixture.h"

namespace room_lobby_test {

struct RoomLobbyTest : PlayerFixture {
    RoomLobbyTest() {
        Start();
        app->Need<EventBus>().Listen<REQUEST_LOADING_SCENE>(
            *app, [this](const LoadingSceneRequest& request) { roomMatches += request.isOnline; });
    }
    RoomLobby& Lobby() { return Account().Need<RoomLobby>(); }
    LastMatch& Last() { return Account().Need<LastMatch>(); }
    // The match begins after the game has first looked for it.
    void BeginAfterALook(const RoomInfo& match) {
        const auto hasLooked = std::make_shared<std::atomic<bool>>(false);
        road.On(GameMatchApi::CheckGamingRoomExist, [=, this](const PeerRequest& request) {
            return hasLooked->exchange(true) ? PeerAnswer::Ok(WriteJson(match, BackendJson)) : road.Forward(request);
        });
    }

    int roomMatches = 0;  // How often the game has asked to load an online match.
};

TEST_F(RoomLobbyTest, WhoLeavesAsTheMatchBeginsStaysOut) {
    constexpr int64_t Ann = 1, Bob = 2;
    const RoomInfo room = {.PlayerList = {{.PlayerId = Ann}, {.PlayerId = Bob}}, .RoomId = Ann, .Gaming = true};
    const MatchResult players = {{{.PlayerId = Ann, .Name = "Ann"}, {.PlayerId = Bob, .Name = "Bob"}}};
    std::atomic<int> asked = 0, answered = 0;
    road.Answer(GameMatchApi::CheckRoomInfo, room);
    road.On(GameApi::MatchUser, [&](const PeerRequest&) {
        const int number = ++asked;
        while (answered < number) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return PeerAnswer::Ok(WriteJson(players, BackendJson));
    });

    const auto beginMatch = [&] {
        const int before = asked;
        EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
        app->RunUntil([&] { return asked > before; });
    };
    beginMatch();
    const Task<> leaving = Lobby().Leave();
    answered = 1;
    app->RunUntil([&] { return leaving.Done(); });
    EXPECT_FALSE(Lobby().Room());

    beginMatch();
    EXPECT_EQ(roomMatches, 0);
    answered = 2;
    app->RunUntil([this] { return roomMatches == 1; });
    EXPECT_FALSE(Lobby().Room());
    road.Answer(GameMatchApi::CheckGamingRoomExist, room);
    EXPECT_TRUE(app->Await(Lobby().CheckMatchingGaming())) << "also if the game ends while it loads";
}

TEST_F(RoomLobbyTest, OneLookWithoutAnAnswerDoesNotEndTheRoom) {
    road.HangOnce(GameMatchApi::CheckRoomInfo);
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    for (int second = 1; second <= 40; ++second) {
        app->RunUntil([&] { return road.CountRequests(GameMatchApi::CheckRoomInfo) == second; });
        app->time.Advance(1);
        server.clock.Advance(std::chrono::seconds(1));
    }
    EXPECT_TRUE(app->Await(app->Need<GameMatchClient>().CheckRoomInfoAsync(1)).IsOk());
    EXPECT_TRUE(Lobby().Room());
}

TEST_F(RoomLobbyTest, TheOthersSeeTheHeroThatThePlayerHasChosen) {
    PlayerState state = State();
    state.assets.Heroes = {0, 1};
    SetState(state);
    FetchAll();
    EXPECT_EQ(app->Await(Lobby().JoinAnyRoom()), ErrorKind::NO_ROOM);
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    road.Lose(GameMatchApi::ChangePlayerHero, LossyRoad::Loses::Requests);
    EXPECT_TRUE(Account().Need<HeroManager>().SelectHero(1));
    app->RunUntil([&] { return road.CountRequests(GameMatchApi::ChangePlayerHero) > 0; });
    road.Lose(GameMatchApi::ChangePlayerHero, LossyRoad::Loses::Nothing);
    app->PlayUntil([&] { return Lobby().Room()->PlayerList.at(0).HeroId == 1; }, 0.1);
}

TEST_F(RoomLobbyTest, AMatchAloneEndsTheWaitForOpponents) {
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::SUCCESS);
    EXPECT_TRUE(Lobby().IsMatching());
    app->Need<EventBus>().Ask<REQUEST_LOADING_SCENE>({});
    app->RunUntil([this] { return !Lobby().IsMatching(); });
    EXPECT_EQ(road.CountRequests(GameMatchApi::CancelMatch), 1);
}

TEST_F(RoomLobbyTest, NoRoomTakesThePlayerOutOfHisTownThoughHeCouldNotLeaveIt) {
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    road.Lose(GameMatchApi::ExitRoomById, LossyRoad::Loses::Requests);
    road.Answer(GameMatchApi::CheckRoomInfo, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .Gaming = true});
    app->Need<EventBus>().Ask<REQUEST_LOADING_SCENE>({});
    SceneLoadedArg town = {MatchSceneName};
    app->Need<EventBus>().Dispatch<ON_SCENE_LOADED>(town);
    app->PlayUntil([this] { return road.CountRequests(GameMatchApi::ExitRoomById) == 3; });
    EXPECT_EQ(roomMatches, 0);
    road.Restore(std::string(GameMatchApi::ExitRoomById.path));
    app->PlayUntil([this] { return !Lobby().Room(); });
}

// The device was offline. Meanwhile the player has begun a match in a room of the same number on another one.
TEST_F(RoomLobbyTest, IsNotLeftByADeviceThatHasLostItToAnother) {
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    road.Refuse(GameMatchApi::CheckRoomInfo, ErrorKind::NO_ROOM);
    app->Await(Lobby().Leave());
    EXPECT_FALSE(Lobby().Room());
    EXPECT_EQ(road.CountRequests(GameMatchApi::ExitRoomById), 0) << "it would end the match";
}

TEST_F(RoomLobbyTest, IsLeftThoughARequestOrItsReplyIsLost) {
    for (const bool isRoom : {true, false}) {
        const OperationInfo exit = GameMatchApi::ExitRoomById, cancel = GameMatchApi::CancelMatch;
        const OperationInfo lookAtRoom = GameMatchApi::CheckRoomInfo, lookForMatch = GameMatchApi::CheckMatched;
        const OperationInfo &leave = isRoom ? exit : cancel, &look = isRoom ? lookAtRoom : lookForMatch;
        for (const auto& lost : {leave, look}) {
            for (const auto loses : {LossyRoad::Loses::Requests, LossyRoad::Loses::Replies}) {
                SCOPED_TRACE(fmt::format("{}, {}", lost.path, int(loses)));
                EXPECT_EQ(app->Await(isRoom ? Lobby().CreateRoom(true) : Lobby().Match()), ErrorKind::SUCCESS);
                road.Lose(lost, loses);
                // Leaving a room begins with a look at it. The last poll looks too, and may still be on its way.
                const OperationInfo& first = isRoom ? lost : cancel;
                const int enough = road.CountRequests(first) + (first.path == lookAtRoom.path ? 2 : 1);
                Lobby().Leave();
                app->PlayUntil([&] { return road.CountRequests(first) >= enough; });
                road.Restore(std::string(lost.path));
                app->PlayUntil([this] { return !Lobby().Room() && !Lobby().IsMatching(); });
                const auto& client = app->Need<GameMatchClient>();
                EXPECT_FALSE(app->Await(client.CheckMatchedAsync()).IsOk()) << "the backend has let him go";
                EXPECT_FALSE(app->Await(client.CheckRoomInfoAsync(1)).IsOk());
            }
        }
    }
}

// If the player did not learn that he is in the room, the others would begin without him.
TEST_F(RoomLobbyTest, IsEnteredThoughTheReplyIsLost) {
    road.Lose(GameMatchApi::JoinRoomById, LossyRoad::Loses::Requests);
    EXPECT_EQ(app->Await(Lobby().JoinRoomById(5)), ErrorKind::TEMPORARY_UNAVAILABLE);
    road.Answer(GameMatchApi::CheckRoomInfo, {.PlayerList = {{.PlayerId = 5}, {.PlayerId = 1}}, .RoomId = 5});
    EXPECT_EQ(app->Await(Lobby().JoinRoomById(5)), ErrorKind::SUCCESS);
    EXPECT_EQ(Lobby().Room()->RoomId, 5);

    road.Lose(GameMatchApi::Match, LossyRoad::Loses::Requests);
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::TEMPORARY_UNAVAILABLE);
    EXPECT_FALSE(Lobby().IsMatching());
    road.Lose(GameMatchApi::Match, LossyRoad::Loses::Replies);
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::SUCCESS);
    EXPECT_TRUE(Lobby().IsMatching());

    const RoomInfo begun = {.PlayerList = {{.PlayerId = 6}, {.PlayerId = 1}}, .RoomId = 6, .Gaming = true};
    road.Answer(GameMatchApi::CheckRoomInfo, begun);
    BeginAfterALook(begun);
    road.Answer(GameApi::MatchUser, {{{.PlayerId = 6, .Name = "Ann"}, {.PlayerId = 1, .Name = "Bob"}}});
    EXPECT_EQ(app->Await(Lobby().JoinRoomById(6)), ErrorKind::SUCCESS);
    EXPECT_EQ(roomMatches, 1) << "they have begun meanwhile";
    EXPECT_TRUE(app->Await(Lobby().CheckMatchingGaming())) << "also if the game ends while it loads";
}

TEST_F(RoomLobbyTest, WhoSignsOutIsOutOfHisRoomAndOfTheWait) {
    for (const bool isRoom : {true, false}) {
        const OperationInfo exit = GameMatchApi::ExitRoomById, cancel = GameMatchApi::CancelMatch;
        EXPECT_EQ(app->Await(isRoom ? Lobby().CreateRoom(true) : Lobby().Match()), ErrorKind::SUCCESS);
        app->Need<AccountStateManager>().Logout();
        app->RunUntil([&] { return road.CountRequests(isRoom ? exit : cancel) == 1; });
        Start();
        const auto& client = app->Need<GameMatchClient>();
        EXPECT_FALSE(isRoom ? app->Await(client.CheckRoomInfoAsync(1)).IsOk()
                            : app->Await(client.CheckMatchedAsync()).IsOk());
    }
}

TEST_F(RoomLobbyTest, WhoseGameWasClosedInARoomFindsItAgain) {
    const auto closeGame = [this] {
        road.Lose(GameMatchApi::ExitRoomById, LossyRoad::Loses::Requests);
        app->Need<AccountStateManager>().Logout();
        Start();
        server.clock.Advance(std::chrono::seconds(3));  // Not earlier: the closed game's last poll may come late.
    };
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    closeGame();
    EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
    EXPECT_TRUE(Lobby().Room());

    closeGame();
    const RoomInfo begun = {.PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}}, .RoomId = 1, .Gaming = true};
    road.Answer(GameMatchApi::CheckRoomInfo, begun);
    road.Answer(GameMatchApi::CheckGamingRoomExist, begun);
    EXPECT_TRUE(app->Await(Lobby().CheckMatchingGaming())) << "the others have begun meanwhile";
    EXPECT_FALSE(Lobby().Room());
}

// A battle must not begin with a player who has closed his game and would not learn of it.
TEST_F(RoomLobbyTest, WhoseGameWasClosedWhileHeWaitedWaitsNoMore) {
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::SUCCESS);
    road.Lose(GameMatchApi::CancelMatch, LossyRoad::Loses::Requests);
    app->Need<AccountStateManager>().Logout();
    Start();
    road.Restore(std::string(GameMatchApi::CancelMatch.path));
    EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
    EXPECT_FALSE(app->Await(app->Need<GameMatchClient>().CheckMatchedAsync()).IsOk());
}

// The menu must lead to such a battle, because a player who stays away for two minutes loses it.
TEST_F(RoomLobbyTest, ABattleThatBeganWithoutThePlayersGameIsFoundByTheMenu) {
    const RoomInfo battle = {
        .PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}}, .RoomId = 77, .Gaming = true, .GamingMode = GameMode::Battle};
    const auto history = machine / "player/Save/BattleSave/localFrameData";
    int missed = 0;
    for (const bool wasClosed : {true, false}) {
        SCOPED_TRACE(wasClosed);
        Last().OnMissed.Listen(*app, [&](const auto&) { ++missed; });
        EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::SUCCESS);
        EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
        road.Lose(GameMatchApi::CancelMatch, LossyRoad::Loses::Requests);
        WriteFile(history, "{}\n");
        if (wasClosed) {
            app->Need<AccountStateManager>().Logout();
            Start();
        } else {  // The player has begun a game of his own meanwhile.
            road.Answer(GameMatchApi::CheckMatched, {.RoomInfo = battle});
            app->Need<EventBus>().Ask<REQUEST_LOADING_SCENE>({});
            SceneLoadedArg town = {MatchSceneName};
            app->Need<EventBus>().Dispatch<ON_SCENE_LOADED>(town);
            app->PlayUntil([this] { return !Lobby().IsMatching(); });
        }
        road.Answer(GameMatchApi::CheckGamingRoomExist, battle);
        EXPECT_TRUE(app->Await(Lobby().CheckMatchingGaming()));
        EXPECT_TRUE(Last().KeepsTownOf(battle)) << "there is none elsewhere";
        EXPECT_FALSE(std::filesystem::exists(history)) << "it was of another battle";
        road.Restore(std::string(GameMatchApi::CheckGamingRoomExist.path));
        Last().Forget();
    }
    EXPECT_EQ(missed, 0);
}

// The player was signed out during the whole battle.
TEST_F(RoomLobbyTest, TellsWhatABattleHasCostThatThePlayersGameNeverSaw) {
    std::optional<UserBattleInfo> told;
    road.Answer(GameMatchApi::GetUserBattleInfo, {.LastPlayedRoomId = 77, .LastRank = 1, .LastScoreChange = -1});
    road.Answer(GameMatchApi::ReportPlayerLostBattleConnection, true);
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::SUCCESS);
    road.Lose(GameMatchApi::CancelMatch, LossyRoad::Loses::Requests);
    app->Need<AccountStateManager>().Logout();
    Start();
    road.Refuse(GameMatchApi::CheckGamingRoomExist, ErrorKind::NEED_REPORT_BATTLE_RESULT);
    Last().OnMissed.Listen(*app, [&](const std::optional<UserBattleInfo>& battle) { told = battle; });
    EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
    ASSERT_TRUE(told);
    EXPECT_EQ(told->LastScoreChange, -1);
}

// A server may refuse to let the player leave his room, although no match has begun.
TEST_F(RoomLobbyTest, BelievesThatAMatchHasBegunOnlyWhenItFindsOne) {
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    road.On(GameMatchApi::ExitRoomById, [this](const PeerRequest& request) {
        road.Forward(request);
        return PeerAnswer::Ok("false");
    });
    int missed = 0;
    Last().OnMissed.Listen(*app, [&](const auto&) { ++missed; });
    app->Await(Lobby().Leave());
    EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
    EXPECT_FALSE(Lobby().Room());
    EXPECT_EQ(missed, 0);
}

TEST_F(RoomLobbyTest, TellsOnceHowAMissedBattleHasEnded) {
    constexpr int64_t Battle = 77;
    std::vector<std::optional<UserBattleInfo>> told;
    Last().OnMissed.Listen(*app, [&](const std::optional<UserBattleInfo>& battle) { told.push_back(battle); });
    road.Answer(GameMatchApi::GetUserBattleInfo, {.LastPlayedRoomId = Battle, .LastRank = 1, .LastScoreChange = -1});
    for (const int64_t room : {Battle, Battle + 1}) {
        app->Need<Preferences>().SetString(PlayerKey(*app, LoadingManager::LastConnectedRoomIdKey),
                                           std::to_string(room));
        const auto asksAtOnce = Lobby().CheckMatchingGaming();
        for (int visit = 0; visit < 2; ++visit) EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
        app->RunUntil([&] { return asksAtOnce.Done(); });
    }
    ASSERT_EQ(told.size(), 2u);
    ASSERT_TRUE(told[0]);
    EXPECT_EQ(told[0]->LastScoreChange, -1);
    EXPECT_FALSE(told[1]) << "it was no battle";
}

TEST_F(RoomLobbyTest, TellsNothingOfAMatchThatWasGivenUpForARoom) {
    int told = 0;
    Last().OnMissed.Listen(*app, [&](const auto&) { ++told; });
    app->Need<Preferences>().SetString(PlayerKey(*app, LoadingManager::LastConnectedRoomIdKey), "77");
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    EXPECT_FALSE(app->Await(Lobby().CheckMatchingGaming()));
    EXPECT_EQ(told, 0);
}

TEST_F(RoomLobbyTest, SaysThatARunningMatchIsOfAnotherVersion) {
    std::string told;
    app->Need<ServerUtils>().OnHint.Listen(*app, [&](const std::string& text) { told = text; });
    road.Refuse(GameMatchApi::JoinRoomById, ErrorKind::ROOM_IN_GAMING);
    BeginAfterALook({.PlayerList = {{.PlayerId = 1}}, .RoomId = 5, .Gaming = true});
    road.Refuse(GameApi::MatchUser, OtherMatchRules);
    EXPECT_EQ(app->Await(Lobby().JoinRoomById(5)), ErrorKind::ROOM_IN_GAMING);
    EXPECT_EQ(told, "rooms_match_other_version");
}

// This device has only the data of an earlier battle.
TEST_F(RoomLobbyTest, FindsABattleThatRunsOnAnotherDevice) {
    const auto history = machine / "player/Save/BattleSave/localFrameData";
    WriteFile(history, "{}\n");
    const RoomInfo battle = {
        .PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}}, .RoomId = 77, .Gaming = true, .GamingMode = GameMode::Battle};
    road.Answer(GameMatchApi::CheckGamingRoomExist, battle);
    road.Answer(GameApi::MatchUser, {{{.PlayerId = 1, .Name = "Ann"}, {.PlayerId = 2, .Name = "Bob"}}});
    EXPECT_EQ(app->Await(Lobby().Match()), ErrorKind::ROOM_IN_GAMING) << "it would give the battle up";
    EXPECT_EQ(road.CountRequests(GameMatchApi::Match), 0);
    EXPECT_FALSE(Last().KeepsTownOf(battle));
    EXPECT_EQ(app->Await(Lobby().Rejoin(battle)), ErrorKind::SUCCESS);
    EXPECT_FALSE(std::filesystem::exists(history));

    WriteFile(history, "{}\n");
    EXPECT_TRUE(Last().KeepsTownOf(battle));
    EXPECT_EQ(app->Await(Lobby().Rejoin(battle)), ErrorKind::SUCCESS);
    EXPECT_TRUE(std::filesystem::exists(history)) << "by now there is a town on this device, too";
}

// Entering a room or the queue ends the match for good, so a question without an answer must not lead there.
TEST_F(RoomLobbyTest, EndsNoMatchThatThePlayerWasNotAskedAbout) {
    const std::vector<std::function<Task<ErrorKind>()>> requests = {[this] { return Lobby().CreateRoom(true); },
                                                                    [this] { return Lobby().JoinRoomById(5); },
                                                                    [this] { return Lobby().Match(); }};
    const RoomInfo known = {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .Gaming = true, .RandomSeed = 6};
    RoomInfo newer = known;  // Begun on another device, in a room of the same number.
    newer.RandomSeed = 7;
    for (const auto& request : requests) {
        road.Lose(GameMatchApi::CheckGamingRoomExist, LossyRoad::Loses::Replies);
        EXPECT_EQ(app->Await(request()), ErrorKind::TEMPORARY_UNAVAILABLE);
        Last().AgreeToLeave(known.RandomSeed);
        road.Answer(GameMatchApi::CheckGamingRoomExist, newer);
        for (int press = 0; press < 2; ++press) EXPECT_EQ(app->Await(request()), ErrorKind::ROOM_IN_GAMING);
        EXPECT_EQ(Last().Running().value().RandomSeed, newer.RandomSeed) << "the menu asks about it";
    }
    Last().AgreeToLeave(newer.RandomSeed);
    road.Answer(GameApi::MatchUser, {{{.PlayerId = 1, .Name = "Ann"}}});
    EXPECT_EQ(app->Await(Lobby().Rejoin(newer)), ErrorKind::SUCCESS);
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::ROOM_IN_GAMING) << "he has gone back all the same";
    for (const OperationInfo& entry : {OperationInfo(GameMatchApi::CreateRoom),
                                       OperationInfo(GameMatchApi::JoinRoomById), OperationInfo(GameMatchApi::Match)})
        EXPECT_EQ(road.CountRequests(entry), 0);
}

// Otherwise he would see another land than his friends, or lose a battle whose town is on his other device.
TEST_F(RoomLobbyTest, GoesBackOnlyToTheMatchThatThePlayerWasAskedAbout) {
    const RoomInfo before = {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .Gaming = true, .RandomSeed = 6};
    RoomInfo now = before;
    now.RandomSeed = 7;
    road.Answer(GameMatchApi::CheckGamingRoomExist, now);
    road.Answer(GameApi::MatchUser, {{{.PlayerId = 1, .Name = "Ann"}}});
    EXPECT_EQ(app->Await(Lobby().Rejoin(before)), ErrorKind::ROOM_IN_GAMING);
    EXPECT_EQ(app->Await(Lobby().Rejoin(now)), ErrorKind::SUCCESS);
}

// The server has the player in the match with the game that was closed.
TEST_F(RoomLobbyTest, FindsTheMatchThatBeganAsThePlayersGameWasClosed) {
    EXPECT_EQ(app->Await(Lobby().CreateRoom(true)), ErrorKind::SUCCESS);
    road.Lose(GameMatchApi::ExitRoomById, LossyRoad::Loses::Requests);
    app->Need<AccountStateManager>().Logout();
    Start();
    road.Refuse(GameMatchApi::CheckRoomInfo, ErrorKind::NO_ROOM);
    road.Answer(GameMatchApi::CheckGamingRoomExist, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .Gaming = true});
    EXPECT_TRUE(app->Await(Lobby().CheckMatchingGaming()));
}

}  // namespace room_lobby_test
