/*
 * Lets one player flood a room server with well-formed, damaged and random datagrams and checks
 * that the others notice nothing. RogueDevice builds the messages and its base class damages them;
 * they go out through the rogue's session or straight into the server's Receive. After each step
 * the victim, in the same match, hands over what it got: its frames must have no gap and its
 * commands no forged sender. A bystander in another match must keep its pace of frames.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/net/mangler.h"
#include "server/rooms/rooms_fixture.h"
#include "sim/commands/command_sender.h"

namespace malformed_datagrams_test {

constexpr int64_t Rogue = 41, Victim = 7;

// Makes messages like those of a real device, and damages some of them.
class RogueDevice : public Mangler {
public:
    RogueDevice() : Mangler(17) {}

    Bytes NextMessage() { return Damaged(WellFormed()); }

private:
    Bytes WellFormed() {
        // The default takes three of the seven values, so uploads are the most frequent message;
        // they are what fills the frames.
        switch (Below(7)) {
            case 0:
                return RoomProtocol::WriteFrameRequest({Rogue, AnyFrame(), AnyFrame()});
            case 1:
                return RoomProtocol::WriteHeartBeat(AnyFrame());
            case 2:
                return Told(AnyCommand());
            case 3:
                return RoomProtocol::WriteTagged(MessageKey(Below(12)), 1, AnyBytes(Below(30)));
            default:
                // Each command picks its player separately, so one upload can mix genuine and
                // forged ones.
                return RoomProtocol::WriteUpload(Rogue, std::array{AnyCommand(), AnyCommand()});
        }
    }
    Bytes Told(const SyncCommand& command) {
        const Bytes bytes = ToWire(command, 4);
        room_protocol::RoomMessageArg told;
        // Mixes real addressees with numbers at the edges, which the server must look up without
        // harm.
        told.set_toplayerid(Pick<int>({AllMembers, MemberNumber(Victim), 0, INT32_MIN}));
        told.set_msg(bytes.data(), bytes.size());
        return RoomProtocol::WriteTagged(MessageKey::SEND_ROOM_MSG, 1, RoomProtocol::ToBody(told));
    }
    SyncCommand AnyCommand() {
        // Half of these commands claim to be the victim's. If the server passed one on, the checks
        // of SenderOf in the test would fail.
        const int64_t player = OneIn(2) ? Rogue : Victim;
        const auto pack = [&]<typename Command>(Command command) {
            command.playerId = player;
            return SyncCommand{Command::Id, CommandMessage::ToBytes(command)};
        };
        switch (Below(6)) {
            case 0:
                return pack(RemoveBuildingList{.indexList = {{3, 4}, {-1, INT32_MAX}}});
            case 1:
                return pack(HeartBeat{.frameIndex = AnyFrame()});
            case 2:
                return pack(SendChatMessage{.message = "hello"});
            case 3:
                return pack(SyncEnemyPos{.data = std::string(100, 'a')});
            default:
                // Also hits numbers that belong to no command, with bytes that fit none.
                return {SyncMessage(Below(3010)), AnyBytes(Below(20))};
        }
    }

    int AnyFrame() { return Pick<int>({0, -1, 5, 100, 1000, INT32_MAX, INT32_MIN}); }
};

// Set MALFORMED_REQUESTS=1000000 for a long run.
TEST(MalformedDatagrams, BreakNothingAndForgeNothing) {
    const char* wanted = std::getenv("MALFORMED_REQUESTS");
    const int count = wanted ? std::stoi(wanted) : 5000;
    RoomsFixture rooms;
    const auto match = rooms.Begin({Rogue, Victim}), other = rooms.Begin({50, 51});
    MemberDevice& victim = *rooms.Play(*match)[1];
    MemberDevice& bystander = *rooms.Play(*other)[0];

    RogueDevice mangler;
    MemberDevice* rogue = nullptr;
    int told = 0, taken = 0, frames = 0;
    for (int i = 0; i < count; ++i) {
        if (i % 100 == 0) {  // Enters again, because the rogue's datagrams may have broken its session.
            // The old device must go first; the pointer is then replaced at once by EnterAs. In
            // the first round there is none yet.
            if (rogue) rooms.devices.erase(rogue->address);
            rogue = &rooms.EnterAs(Rogue, *match);
            rooms.Run(1500);
        }
        if (mangler.OneIn(3)) {
            // Below(2) adds 0 or 1 to the port, so some datagrams come from the rogue's address
            // and others from its neighbour.
            const UdpAddress from{rogue->address.host, uint16_t(rogue->address.port + mangler.Below(2))};
            const auto receive = [&](auto datagram) { rooms.server.Receive(from, datagram, rooms.now); };
            DatagramCoder coder;
            coder.Encode(mangler.AnyPacket(uint32_t(MemberNumber(Rogue))), receive);
            receive(mangler.AnyBytes(mangler.Below(600)));
        } else {
            rogue->Send(mangler.NextMessage());
        }
        rooms.Run(20);

        // The exchange empties the list, so each message is checked once and a long run does not
        // pile them up.
        for (const SyncCommand& message : std::exchange(victim.told, {})) {
            ASSERT_EQ(SenderOf(message), Rogue);
            ++told;
        }
        for (const FrameData& frame : std::exchange(victim.frames, {})) {
            // The counter runs through the whole test, so a lost, repeated or swapped frame shows
            // at once.
            ASSERT_EQ(frame.frameIndex, frames++);
            for (const SyncCommand& command : frame.syncCommands) {
                ASSERT_EQ(SenderOf(command), Rogue);
                ++taken;
            }
        }
    }
    // Guards against a test that passes because nothing arrives: with 5000 requests, more than 2
    // messages and more than 50 commands must get through.
    EXPECT_GT(told, count / 2000) << "few get through whole";
    EXPECT_GT(taken, count / 100);
    const int64_t elapsed = rooms.now - bystander.frameTimes.front();
    // Expects a frame every 100 units of time. The loop alone takes 5000 * 20 + 50 * 1500 =
    // 175'000 by default, or about 1750 frames, with 2 to spare either way.
    EXPECT_NEAR(double(bystander.frames.size()), double(elapsed) / 100, 2);
}

}  // namespace malformed_datagrams_test
