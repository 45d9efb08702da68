#include "sim/commands/frame_sync_service.h"

#include <gmock/gmock.h>

#include "support/expected_log.h"

namespace frame_sync_service_test {

using testing::ElementsAre;
using testing::Pair;

class SilentRoom : public RoomLink {
public:
    void Update(double) override {}
    void Deliver(FrameSyncService&) override {}
    void SendCommand(const SyncCommand&) override { ++sent; }
    void SendRoomMessage(int64_t, const SyncCommand&) override {}
    void RequestFrames(int first, int last) override { requests.emplace_back(first, last); }

    int sent = 0;
    std::vector<std::pair<int, int>> requests;
};

class FrameSyncServiceTest : public testing::Test {
protected:
    static FrameData Frame(int index) { return {index, {SyncCommand{SyncMessage(index)}}}; }

    // Returns the index and the number of commands of each frame that can run.
    std::vector<std::pair<int, int>> Ready() {
        std::vector<std::pair<int, int>> ready;
        while (const auto frame = frames.NextFrame()) ready.emplace_back(frame->frameIndex, frame->syncCommands.size());
        return ready;
    }

    SilentRoom room;
    FrameSyncService frames{room};
};

TEST_F(FrameSyncServiceTest, FetchesWhatIsMissing) {
    for (int index = 0; index <= 10; ++index) frames.ReceiveFrame(Frame(index));
    EXPECT_EQ(Ready().size(), 11u);

    frames.ReceiveFrame(Frame(14));
    frames.ReceiveFrame(Frame(15));
    frames.ReceiveFrame(Frame(18));
    EXPECT_THAT(room.requests, ElementsAre(Pair(11, 14)));
    EXPECT_TRUE(Ready().empty());

    frames.ReceiveMissedFrames({Frame(12), Frame(14)});
    EXPECT_THAT(Ready(), ElementsAre(Pair(11, 0), Pair(12, 1), Pair(13, 0), Pair(14, 1), Pair(15, 1)));
    EXPECT_THAT(room.requests, ElementsAre(Pair(11, 14), Pair(16, 18)));  // Ranges include the frame after the gap.
    frames.ReceiveMissedFrames({});
    EXPECT_THAT(Ready(), ElementsAre(Pair(16, 0), Pair(17, 0), Pair(18, 0)));
}

TEST_F(FrameSyncServiceTest, IgnoresWhatCannotBe) {
    const ExpectedLog log("local frame index error!");
    frames.ReceiveFrame(Frame(INT_MAX));
    frames.ReceiveFrame(Frame(0));
    for (int index : {0, -1, INT_MIN, INT_MAX}) frames.ReceiveFrame(Frame(index));
    frames.ReceiveMissedFrames({Frame(5)});
    EXPECT_THAT(Ready(), ElementsAre(Pair(0, 1)));
    EXPECT_TRUE(room.requests.empty());

    frames.ReceiveFrame(Frame(500'000));
    frames.ReceiveFrame(Frame(1'000'000));  // Refused, because it is more than a day after frame 0.
    frames.ReceiveMissedFrames({});
    EXPECT_EQ(Ready().size(), 500'000u);
    EXPECT_EQ(room.requests.size(), 1u);
}

TEST_F(FrameSyncServiceTest, TakesNoCommandsWhileItCatchesUp) {
    frames.ReceiveFrame(Frame(0));
    EXPECT_TRUE(frames.AddSyncCommand({}));
    frames.ReceiveFrame(Frame(1));
    EXPECT_FALSE(frames.AddSyncCommand({}));
    Ready();
    frames.ReceiveFrame(Frame(5));
    EXPECT_FALSE(frames.AddSyncCommand({}));
    EXPECT_EQ(room.sent, 1);
}

}  // namespace frame_sync_service_test
