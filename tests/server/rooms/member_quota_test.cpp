#include "server/rooms/member_quota.h"

#include <gmock/gmock.h>

#include "server/rooms/rooms_fixture.h"

namespace member_quota_test {

TEST(MemberQuota, NeighboursShareTheThreadsTimeAndKeepALittle) {
    AddressQuota address;
    MemberQuota flooder, neighbour;
    flooder.SetAddress(address);
    neighbour.SetAddress(address);
    EXPECT_TRUE(flooder.HasThreadTime(100'000, 1000));
    flooder.SpendThreadTime(130'000, 1000);
    EXPECT_FALSE(neighbour.HasThreadTime(100'000, 1000)) << "a long message";
    EXPECT_TRUE(neighbour.HasThreadTime(100, 1000));
    neighbour.SpendThreadTime(2000, 1000);
    EXPECT_FALSE(neighbour.HasThreadTime(100, 1900));
    EXPECT_TRUE(neighbour.HasThreadTime(100'000, 2100));
}

// A match with one member. The test owns the member's quota.
struct SingleMember {
    SingleMember() {
        quota.SetAddress(address);
        device.Verify();
        device.Enter(41, 1);
        device.ReportLoading(100);
        Run(250);  // Ends between two frames.
    }

    void Run(int milliseconds) {
        for (const int64_t end = now + milliseconds; now < end; now += 5) {
            while (const auto datagram = device.there.Receive(uint32_t(now))) session.Receive(*datagram, now);
            session.Update(now);
            match.Step(now);
            device.TakeAll();
        }
    }
    std::vector<SyncMessage> Commands() const {
        std::vector<SyncMessage> commands;
        for (const FrameData& frame : device.frames) {
            for (const SyncCommand& command : frame.syncCommands) commands.push_back(command.message);
        }
        return commands;
    }

    int64_t now = 1000;
    AddressQuota address;
    MemberQuota quota;
    const RoomServerSettings settings;
    RoomMatch match{{{.PlayerList = {{.PlayerId = 41}}, .RoomId = 41}}, settings, now};
    MemberDevice device{41, {}, now, {}};
    MemberSession session{match, 0, quota, settings, [this](auto bytes) { device.back.Send(bytes, uint32_t(now)); },
                          now};
};

TEST(MemberQuota, LongMessagesAndCommandsWaitForTime) {
    const UnlockLab longOne{.playerId = 41, .key = std::string(5'000, 'x')};
    for (const bool hasCome : {false, true}) {
        SCOPED_TRACE(hasCome ? "it waits for its frame" : "it waits for its answer");
        SingleMember member;
        ASSERT_EQ(member.device.starts, 1);
        if (hasCome) {
            member.device.Upload(41, longOne);
            member.Run(5);
        }
        member.quota.SpendThreadTime(1'000'000, member.now);
        member.device.Upload(41, ClickMilitaryButton{.playerId = 41});
        if (!hasCome) member.device.Upload(41, longOne);
        member.Run(5000);
        if (hasCome) {
            EXPECT_THAT(member.Commands(), testing::IsEmpty()) << "a member's commands keep their order";
        } else {
            EXPECT_THAT(member.Commands(), testing::ElementsAre(SyncMessage::ClickMilitaryButton));
        }
        member.Run(6000);
        EXPECT_EQ(member.Commands().size(), 2u);
    }
}

}  // namespace member_quota_test
