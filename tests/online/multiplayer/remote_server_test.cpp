#include "online/multiplayer/remote_server.h"

#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/scripted_room_server.h"
#include "online/player/player_fixture.h"

namespace remote_server_test {

ScriptedRoomServer::Answer AnswerWith(std::vector<uint8_t> body) {
    return [body](KcpSession& session, const std::vector<uint8_t>& message) {
        const RoomProtocol::TaggedMessage call = RoomProtocol::ReadTagged(message);
        session.Send(RoomProtocol::WriteTagged(call.key, call.tag, body), 0);
    };
}

struct RemoteServerTest : PlayerFixture {
    RemoteServerTest() {
        Start();
        app->Make<KcpWebServices>(*app);
    }
};

TEST_F(RemoteServerTest, TriesAgainAfterAReplyThatMakesNoSense) {
    ScriptedRoomServer babbler(AnswerWith({0xFF}));
    const RemoteServer room(*app, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .TurnUrl = babbler.Address()}, 1);
    app->PlayUntil([&] {
        babbler.Run();
        return room.FailedAttempts() == 2;
    });
    EXPECT_GE(babbler.SessionCount(), 2u);
}

// The server names its local address, which a player outside its network can't reach.
TEST_F(RemoteServerTest, FindsTheRoomWhereTheBackendIs) {
    ScriptedRoomServer server(AnswerWith({}));
    const std::string port = server.Address().substr(server.Address().find(':'));
    const RemoteServer room(*app, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .TurnUrl = "127.9.9.9" + port}, 1);
    app->PlayUntil([&] {
        server.Run();
        return room.IsInRoom();
    });
    EXPECT_EQ(room.FailedAttempts(), 0);
}

TEST_F(RemoteServerTest, TellsThatItsMatchIsLost) {
    ScriptedRoomServer server(AnswerWith({}));
    int losses = 0;
    app->Need<EventBus>().Listen<ON_MATCH_LOST>(*app, [&](const MatchLostArg&) { ++losses; });
    road.Answer(GameMatchApi::HeartBeat, true);
    const RemoteServer room(*app, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .TurnUrl = server.Address()}, 1);
    const auto run = [&](auto condition) {
        app->PlayUntil([&] {
            server.Run();
            return condition();
        });
    };
    run([&] { return room.IsInRoom(); });
    server.Newest()->Send(RoomProtocol::WriteTagged(MessageKey::START_GAME, NoCall, {}), 0);
    run([&] { return room.HasStarted(); });

    road.Refuse(GameMatchApi::HeartBeat, ErrorKind::NO_ROOM);
    run([&] { return losses > 3; });  // By then, all earlier calls have arrived.
    const int beats = road.CountRequests(GameMatchApi::HeartBeat);
    run([&] { return losses > 6; });
    EXPECT_EQ(road.CountRequests(GameMatchApi::HeartBeat), beats);
}

// A call that still waits for its reply must not log an error.
TEST_F(RemoteServerTest, EndsWhileTheServerOwesAnAnswer) {
    bool isAsked = false;
    ScriptedRoomServer silent([&](KcpSession&, const std::vector<uint8_t>&) { isAsked = true; });
    const RemoteServer room(*app, {.RoomId = 1, .TurnUrl = silent.Address()}, 1);
    app->PlayUntil([&] {
        silent.Run();
        return isAsked;
    });
}

// The room server learns a player's address from his calls to the backend, and refuses all other addresses. After a
// change of his address, the calls over his old connections get no answer for ten seconds.
TEST_F(RemoteServerTest, CallsTheBackendAlsoWhileItIsCutOff) {
    road.On(GameMatchApi::HeartBeat, [](const PeerRequest&) { return PeerAnswer::Hanging(); });
    const RemoteServer room(*app, {.RoomId = 1, .TurnUrl = "127.0.0.1:9"}, 1);
    app->PlayUntil([&] { return road.CountRequests(GameMatchApi::HeartBeat) >= 8; });
    EXPECT_FALSE(room.IsInRoom());
}

}  // namespace remote_server_test
