#include <gmock/gmock.h>

#include "online/backend/arena_client.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/refresh_division_score_client.h"
#include "online/backend/server_utils.h"
#include "online/backend/test_client.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"

namespace backend_clients_test {

struct BackendClients : testing::Test {
    template <typename Reply>
    std::string RequestOf(Task<ApiResult<Reply>> call) {
        app.Await(call);
        const PeerRequest request = peer.Requests().back();
        return request.method + " " + request.target + " " + request.body;
    }

    ScriptedPeer peer;
    OnlineApp app;
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url()};
};

TEST_F(BackendClients, AskForWhatHasAValue) {
    const GameMatchClient rooms(http);
    EXPECT_EQ(RequestOf(rooms.CreateRoomAsync(true)), "POST /GameMatch/CreateRoom?findable=true ");
    EXPECT_EQ(RequestOf(rooms.CreateRoomAsync({})), "POST /GameMatch/CreateRoom ");
    EXPECT_EQ(RequestOf(rooms.ChangeGameDifficultyAsync(2, 3)),
              "POST /GameMatch/ChangeGameDifficulty?difficulty=2&difficultyLevel=3 ");
    EXPECT_EQ(RequestOf(rooms.ChangePlayerHeroAsync(-7, 1)), "POST /GameMatch/ChangePlayerHero?roomId=-7&heroId=1 ");
    EXPECT_EQ(RequestOf(rooms.ChangeRoomInfoAsync({2})), R"(POST /GameMatch/ChangeRoomInfo {"difficulty":2})");
    EXPECT_EQ(RequestOf(GameClient(http).MatchUserAsync({7, 9})), R"(POST /Game/MatchUser ["7","9"])");
    EXPECT_EQ(RequestOf(TestClient(http).SetUserHeroesAsync({}, {1, 2})), "POST /Test/SetUserHeroes [1,2]");
    EXPECT_EQ(RequestOf(TestClient(http).MakeFakeGameEndMessageAsync("a b&c")),
              "POST /Test/MakeFakeGameEndMessage?content=a%20b%26c ");
}

TEST_F(BackendClients, DoNotReadWhatHasNoReply) {
    const RefreshDivisionScoreClient client(http);
    peer.On("", PeerAnswer::Ok("no JSON"));
    EXPECT_TRUE(app.Await(client.RefreshDivisionAsync()).IsOk());
    EXPECT_EQ(peer.Requests().back().method, "GET");
    EXPECT_FALSE(peer.Requests().back().headers.First("Accept"));
    peer.On("", PeerAnswer::Status(204));
    EXPECT_FALSE(app.Await(client.RefreshDivisionAsync()).IsOk());
}

// Some fields without a value are sent as null, not left out.
TEST_F(BackendClients, OfTheArenaSayWhatIsLacking) {
    using namespace ArdentideMatch;
    const ArenaClient arena(http);
    const auto bodyOf = [&](auto call) {
        app.Await(call);
        return peer.Requests().back().body;
    };
    EXPECT_EQ(bodyOf(arena.UpdateAsync({})), R"({"where":{"roomId":null},"data":{"payload":null,"ispublic":false}})");
    EXPECT_EQ(bodyOf(arena.CreateAsync({{R"([1,{"a":null}])"}, true})),
              R"({"payload":[1,{"a":null}],"isPublic":true})");
    EXPECT_EQ(bodyOf(arena.MatchAsync({})),
              R"({"location":{"lng":0,"lat":0},"filter":{"cooperative":false,"gameMode":0,"star":0,"ranked":false,)"
              R"("beginners":false,"voice":false}})");
    EXPECT_EQ(bodyOf(arena.SubmitAsync({SubmitEventType::RoundEnd, "7", 2, {{42}}})),
              R"({"eventType":1,"roomId":"7","round":2,"memberInfos":[{"playerId":"42"}]})");
    EXPECT_EQ(peer.Requests().back().target, "/Arena/Submit");

    peer.On("", PeerAnswer::Ok("no JSON"));
    EXPECT_TRUE(app.Await(arena.ReportAsync({})).IsOk());
    peer.On("", PeerAnswer::Ok("[]"));
    EXPECT_TRUE(app.Await(arena.MatchAsync({})).Unwrap().empty());
    peer.On("", PeerAnswer::Status(400, R"({"error":20011})"));
    const ApiException refusal = app.Await(arena.FindAsync({"7"})).Error();
    EXPECT_EQ(refusal.Result.Error, int(ArenaErrorCode::HOST_LEFT));
    EXPECT_STREQ(refusal.what(), "Bad Request\n\nStatus: 400\nResponse: \n");
}

TEST_F(BackendClients, LeaveARefusalToWhoeverHandlesIt) {
    auto& server = app.Get<ServerUtils>();
    std::vector<std::string> hints;
    server.OnHint.Listen(app, [&](const std::string& hint) { hints.push_back(hint); });
    const GameClient game(http);
    const auto season = [&] {
        const auto error = [](const Errors::ApiException& refusal) -> Task<ApiResult<int>> {
            co_return refusal.Result.Error;
        };
        return app.Await(
            server.WithCommonServerErrorCatch(ServerUtils::CatchErrorResponse(game.GetSeasonNumberAsync(), error)));
    };
    peer.On("", PeerAnswer::Ok("5"));
    EXPECT_EQ(season(), 5);
    peer.On("", PeerAnswer::Status(400, R"({"error":20303})"));
    EXPECT_EQ(season(), 20303);
    EXPECT_TRUE(hints.empty());
    peer.On("", PeerAnswer::Status(500));
    EXPECT_EQ(season(), 0);
    EXPECT_THAT(hints, testing::ElementsAre("服务器连接超时"));
}

}  // namespace backend_clients_test
