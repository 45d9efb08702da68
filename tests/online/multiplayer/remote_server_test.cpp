#include "online/multiplayer/remote_server.h"

#include <array>
#include <map>

#include "engine/net/kcp_session.h"
#include "engine/net/udp_socket.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/player/player_fixture.h"

namespace remote_server_test {

constexpr uint32_t Loopback = 0x7F000001;

// Its heartbeat is sound, but its replies are nonsense.
struct BabblingServer {
    std::string Address() const { return UdpAddress{Loopback, uint16_t(socket.Port())}.ToString(); }

    void Answer() {
        std::array<uint8_t, 2048> buffer;
        while (const auto received = socket.Receive(buffer)) {
            const UdpAddress from = received->from;
            const auto send = [this, from](auto datagram) { socket.Send(from, datagram); };
            const uint32_t conversation = KcpSession::ConversationOf(received->datagram).value_or(0);
            KcpSession& session = sessions.try_emplace(from, conversation, send).first->second;
            session.Receive(received->datagram, 0);
            while (const auto message = session.NextMessage()) {
                if (RoomProtocol::ReadKey(*message) == MessageKey::HEART_BEAT) {
                    session.Send(*message, 0);
                } else {
                    const auto [key, tag, body] = RoomProtocol::ReadTagged(*message);
                    session.Send(RoomProtocol::WriteTagged(key, tag, std::array<uint8_t, 1>{0xFF}), 0);
                }
            }
        }
    }

    const UdpSocket socket{{Loopback, 0}};
    std::map<UdpAddress, KcpSession> sessions;
};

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
    BabblingServer babbler;
    const RemoteServer room(*app, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 1, .TurnUrl = babbler.Address()}, 1);
    PlayUntil([&] {
        babbler.Answer();
        return room.FailedAttempts() == 2;
    });
    EXPECT_GE(babbler.sessions.size(), 2u);
}

// By the address of these calls the server knows him when he comes back.
TEST_F(RemoteServerTest, CallsTheBackendAlsoWhileItIsCutOff) {
    const RemoteServer room(*app, {.RoomId = 1, .TurnUrl = "127.0.0.1:9"}, 1);
    PlayUntil([&] { return road.CountRequests(GameMatchApi::HeartBeat) == 2; });
    EXPECT_FALSE(room.IsInRoom());
}

}  // namespace remote_server_test
