#include "online/multiplayer/room_protocol.h"

#include <gmock/gmock.h>

#include "engine/random/seeded_random.h"
#include "online/multiplayer/messages.pb.h"
#include "sim/commands/player_commands.h"

namespace room_protocol_test {

using namespace RoomProtocol;
using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

const SyncCommand Bare = {SyncMessage::HeartBeat, {}}, WithArguments = {SyncMessage::AddBuilding, {8, 41}};

TEST(RoomProtocol, WritesTheHighestByteFirst) {
    EXPECT_THAT(WriteHeartBeat(1000), ElementsAre(0, 3, 0, 0, 0, 0, 0, 0, 3, 0xE8));
    EXPECT_THAT(WriteTagged(MessageKey::LOADING_REPORT, 258, Bytes{7}), ElementsAre(0, 4, 1, 2, 7));
    EXPECT_THAT(WriteFrameRequest({41, 3, 260}), ElementsAre(0, 7, 0, 0, 0, 0, 0, 0, 0, 41, 0, 0, 0, 3, 0, 0, 1, 4));
    EXPECT_THAT(WriteUpload(41, std::array{Bare}), ElementsAre(0, 6, 0, 0, 0, 0, 0, 0, 0, 41, 0, 1, 0, 2, 0xD2, 7));
    EXPECT_THAT(WriteFrame({5, {WithArguments}}), ElementsAre(0, 5, 0, 0, 0, 5, 0, 1, 0, 4, 0, 0, 8, 41));
}

TEST(RoomProtocol, ReadsWhatItWrites) {
    const std::vector<FrameData> frames = {{3, {Bare, WithArguments}}, {4}};
    const std::vector<FrameData> read = ReadFrames(WriteFrames(frames));
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].frameIndex, 3);
    ASSERT_EQ(read[0].syncCommands.size(), 2u);
    EXPECT_EQ(read[0].syncCommands[1].args, WithArguments.args);
    EXPECT_TRUE(read[1].syncCommands.empty());
    EXPECT_EQ(ReadHeartBeat(WriteHeartBeat(-2)), -2);
    EXPECT_EQ(ReadUpload(WriteUpload(-1, frames[0].syncCommands)).commands.size(), 2u);

    room_protocol::RoomMessageArg sent;
    sent.set_toplayerid(MemberNumber(41));
    const Bytes message = WriteTagged(MessageKey::SEND_ROOM_MSG, 9, ToBody(sent));
    EXPECT_EQ(FromBody<room_protocol::RoomMessageArg>(ReadTagged(message).body).toplayerid(), 42);
}

TEST(RoomProtocol, NeverReadsPastTheEnd) {
    const Bytes message = WriteFrames(std::array{FrameData{3, {Bare, WithArguments}}, FrameData{4}});
    for (size_t size = 0; size < message.size(); ++size)
        EXPECT_THROW(ReadFrames(std::span(message).first(size)), MalformedMessage) << size;
    SeededRandom random(1);
    for (int round = 0; round < 10'000; ++round) {
        Bytes bytes = message;
        for (int i = 0; i < 3; ++i) bytes[size_t(random.Next(0, int(bytes.size())))] = uint8_t(random.Next(0, 256));
        try {
            ReadFrames(bytes);
            ReadUpload(bytes);
        } catch (const MalformedMessage&) {
        }
    }
}

}  // namespace room_protocol_test
