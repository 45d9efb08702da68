#include "online/multiplayer/remote_server.h"

#include <array>

#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/scripted_room_server.h"
#include "online/player/player_fixture.h"

namespace remote_server_test {

struct RemoteServerTest : PlayerFixture {
    RemoteServerTest() {
        Start();
        app->Make<KcpWebServices>(*app);
    }

    template <typename Condition>
    void PlayUntil(Condition condition) {
        app->RunUntil([&] {
            app->time.Advance(0.01);
            return condition();
        });
    }
};

TEST_F(RemoteServerTest, TriesAgainAfterAReplyThatMakesNoSense) {
    ScriptedRoomServer babbler([](KcpSession& session, const std::vector<uint8_t>& message) {
        const auto [key, tag, body] = RoomProtocol::ReadTagged(message);
        session.Send(RoomProtocol::WriteTagged(key, tag, std::array<uint8_t, 1>{0xFF}), 0);
    });
    const RemoteServer room(*app, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .TurnUrl = babbler.Address()}, 1);
    PlayUntil([&] {
        babbler.Run();
        return room.FailedAttempts() == 2;
    });
    EXPECT_GE(babbler.SessionCount(), 2u);
}

// What it still waits for is no error.
TEST_F(RemoteServerTest, EndsWhileTheServerOwesAnAnswer) {
    bool isAsked = false;
    ScriptedRoomServer silent([&](KcpSession&, const std::vector<uint8_t>&) { isAsked = true; });
    const RemoteServer room(*app, {.RoomId = 1, .TurnUrl = silent.Address()}, 1);
    PlayUntil([&] {
        silent.Run();
        return isAsked;
    });
}

// By the address of these calls the server recognises a player who comes back.
TEST_F(RemoteServerTest, CallsTheBackendAlsoWhileItIsCutOff) {
    const RemoteServer room(*app, {.RoomId = 1, .TurnUrl = "127.0.0.1:9"}, 1);
    PlayUntil([&] { return road.CountRequests(GameMatchApi::HeartBeat) == 2; });
    EXPECT_FALSE(room.IsInRoom());
}

}  // namespace remote_server_test
