#include "online/realname/net/net_pack.h"

#include <gmock/gmock.h>

#include "engine/text/bytes.h"
#include "online/realname/net/server_address.h"

namespace net_pack_test {

using testing::Eq;
using testing::Optional;

TEST(NetPack, IsSevenBytesOfHeaderAndThenItsValues) {
    NetPack packet(RpcEnum::Rpc_get_meta);
    packet.WriteString("sdk");
    EXPECT_EQ(Miscs::ToHex(packet.Buffer()), "870d0000000000030073646b");

    NetPack report(RpcEnum::Rpc_nric_online_time_set);
    report.WriteString("5000000007");
    report.WriteInt32(8511);
    report.WriteInt32(1800);
    report.WriteString("ardentide");
    report.WriteFloat(12.5);
    EXPECT_EQ(Miscs::ToHex(report.Buffer()),
              "87a500000000000a00353030303030303030373f210000080700000900617264656e7469646500004841");

    packet.SetReqIdx(5);
    packet.Clear();
    EXPECT_EQ(Miscs::ToHex(packet.Buffer()), "87000005000000");
}

TEST(NetPack, ReadsWhatWasWritten) {
    NetPack packet;
    packet.WriteBool(true);
    packet.WriteInt8(-2);
    packet.WriteInt16(-3);
    packet.WriteUInt32(4'000'000'000);
    packet.WriteInt64(-5);
    packet.WriteDouble(1.5);
    packet.WriteString("名字");
    packet.WriteBuf("ab\xFF");
    EXPECT_TRUE(packet.ReadBool());
    EXPECT_EQ(packet.ReadInt8(), -2);
    EXPECT_EQ(packet.ReadInt16(), -3);
    EXPECT_EQ(packet.ReadUInt32(), 4'000'000'000);
    EXPECT_EQ(packet.ReadInt64(), -5);
    EXPECT_EQ(packet.ReadDouble(), 1.5);
    EXPECT_EQ(packet.ReadString(), "名字");
    EXPECT_EQ(packet.LeftBuf(), "ab\xFF");
    EXPECT_FALSE(packet.RanShort());
}

TEST(NetPack, NotesThatItRanShortAndStaysWhereItWas) {
    NetPack packet;
    packet.WriteBuf("\x01\x02\x03");
    EXPECT_EQ(packet.ReadInt32(), 0);
    EXPECT_TRUE(packet.RanShort());
    EXPECT_EQ(packet.ReadUInt8(), 1);

    NetPack tiny(std::string("\x87"));
    EXPECT_EQ(tiny.NetPackType(), 135);
    EXPECT_EQ(tiny.OpCode(), RpcEnum());
    EXPECT_EQ(tiny.ReadString(), "");
    EXPECT_TRUE(tiny.RanShort());
}

TEST(NetPack, OfATextThatIsTooLongItWritesTheRestOfItsLength) {
    NetPack packet;
    packet.WriteString(std::string(70'000, 'x'));
    EXPECT_EQ(packet.Size(), NetPack::HEADER_SIZE + 2 + 4464);
}

TEST(ServerAddress, IsAHostAColonAndAPort) {
    const auto parse = IPUtil::ParseToIP_Port;
    EXPECT_THAT(parse("gw:8362"), Optional(Eq(ServerAddress{"gw", 8362})));
    EXPECT_THAT(parse("[::1]:8362"), Optional(Eq(ServerAddress{"[::1]", 8362})));
    EXPECT_THAT(parse(":123"), Optional(Eq(ServerAddress{"", 123})));
    for (const char* malformed : {"", "gw", "gw:", "gw:70000", "gw:-1", "a:b:1"})
        EXPECT_EQ(parse(malformed), std::nullopt);
}

}  // namespace net_pack_test
