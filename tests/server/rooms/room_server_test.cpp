#include "server/rooms/room_server.h"

#include <gmock/gmock.h>

#include <chrono>

#include "engine/files/temporary_folder.h"
#include "engine/net/kcp_session.h"
#include "engine/net/udp_socket.h"
#include "online/multiplayer/messages.pb.h"
#include "online/multiplayer/room_protocol.h"
#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

namespace room_server_test {

using namespace std::chrono_literals;
using Bytes = std::vector<uint8_t>;

constexpr uint32_t Loopback = 0x7F000001;

// A device on a real socket.
struct Device {
    Device(int64_t playerId, const RoomServer& server)
        : server{Loopback, uint16_t(server.Port())},
          session(uint32_t(MemberNumber(playerId)), [this](auto datagram) { socket.Send(this->server, datagram); }) {}

    uint32_t Now() const { return uint32_t(std::chrono::steady_clock::now().time_since_epoch() / 1ms); }
    void Send(const Bytes& message) { session.Send(message, Now()); }

    // Returns the next message of this kind, or an empty one after a minute.
    Bytes Await(MessageKey key) {
        std::array<uint8_t, 1024> buffer;
        for (const auto end = std::chrono::steady_clock::now() + 1min; std::chrono::steady_clock::now() < end;) {
            while (const auto received = socket.Receive(buffer)) session.Receive(received->datagram, Now());
            while (auto message = session.NextMessage()) {
                if (RoomProtocol::ReadKey(*message) == key) return *message;
            }
            session.Update(Now());
            socket.Wait(10);
        }
        return {};
    }

    const UdpSocket socket{{Loopback}};
    const UdpAddress server;
    KcpSession session;
};

TEST(RoomServer, TwoDevicesMeetOverRealSockets) {
    RoomServer server({.journals = "/dev/null/full"});  // The match goes on although its journal cannot be written.
    RoomInfo room{.PlayerList = {{.PlayerId = 41}, {.PlayerId = 7}}, .RoomId = 41};
    const auto match = server.Begin({room});
    std::vector<std::unique_ptr<Device>> devices;
    for (const PlayerInfo& player : room.PlayerList) {
        server.NoteHost(player.PlayerId, Loopback);
        Device& device = *devices.emplace_back(std::make_unique<Device>(player.PlayerId, server));
        room_protocol::VerifyPass pass;
        pass.set_token("123");
        device.Send(RoomProtocol::WriteTagged(MessageKey::VERIFY_TOKEN, 0, RoomProtocol::ToBody(pass)));
        room_protocol::EnterRoom enter;
        enter.set_roomid(41);
        enter.set_roommembercount(2);
        device.Send(RoomProtocol::WriteTagged(MessageKey::ENTER_ROOM, 1, RoomProtocol::ToBody(enter)));
        room_protocol::LoadingReport loaded;
        loaded.set_progress(100);
        device.Send(RoomProtocol::WriteTagged(MessageKey::LOADING_REPORT, 2, RoomProtocol::ToBody(loaded)));
    }
    for (const auto& device : devices) ASSERT_FALSE(device->Await(MessageKey::START_GAME).empty());

    const RecordAddResource gain{.playerId = 41};
    devices[0]->Send(RoomProtocol::WriteUpload(41, std::array{SyncCommand{gain.Id, CommandMessage::ToBytes(gain)}}));
    for (const auto& device : devices) {
        for (int expected = 0, commands = 0; commands == 0; ++expected) {
            const Bytes message = device->Await(MessageKey::FRAME_SYNC);
            ASSERT_FALSE(message.empty());
            const FrameData frame = RoomProtocol::ReadFrame(message);
            EXPECT_EQ(frame.frameIndex, expected);
            commands = int(frame.syncCommands.size());
        }
    }
}

// Servers once wrote a line for each visit, without a limit.
TEST(RoomServer, TakesUpOnlyTheLatestVisitOfEachPlayer) {
    const TemporaryFolder folder;
    {
        MatchJournal journal(folder / "match");
        journal.Add({.began = MatchBeginning{{.PlayerList = {{.PlayerId = 41}, {.PlayerId = 7}}, .RoomId = 41}}});
        for (int game = 0; game < 100; ++game) {
            for (const int64_t player : {41, 7}) journal.Add({.visit = MatchVisit{player, std::to_string(game)}});
        }
    }
    RoomServer server({.journals = folder.Path()});
    const std::vector<KeptMatch> kept = server.TakeUpKept();
    ASSERT_EQ(kept.size(), 1u);
    ASSERT_EQ(kept[0].events.size(), 3u);
    EXPECT_TRUE(kept[0].events[0].began);
    for (const int event : {1, 2}) EXPECT_EQ(kept[0].events[size_t(event)].visit.value().game, "99");
}

}  // namespace room_server_test
