#include "online/multiplayer/room_lobby.h"

#include <atomic>

#include "engine/object/scenes.h"
#include "online/backend/game_match_client.h"
#include "online/backend/game_messages.h"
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

    int roomMatches = 0;  // That the player was led into.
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
    app->RunUntil([&] {
        app->time.Advance(0.1);
        return Lobby().Room()->PlayerList.at(0).HeroId == 1;
    });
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
    app->Need<EventBus>().Ask<REQUEST_LOADING_SCENE>({});
    SceneLoadedArg town = {MatchSceneName};
    app->Need<EventBus>().Dispatch<ON_SCENE_LOADED>(town);
    app->RunUntil([this] { return !Lobby().Room(); });
}

}  // namespace room_lobby_test
