// Tests the identity check's binary packets against the real server.

#include "engine/text/bytes.h"
#include "online/realname/net/net_pack.h"
#include "server/realname/identity_records.h"
#include "server/server_fixture.h"

namespace packet_routes_test {

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

constexpr int64_t ChildsBirth = 1'331'308'800;  // 2012-03-10 in China.
const std::string Child = "110105201203100006", Adult = "11010519910101000X", Name = "张三", Game = "ardentide";
// The whole answer to a client that is not logged in, so tests compare it with the complete
// buffer.
const std::string AsksForLogin = "\xFF\xFF\xFF\xFF";

struct IdentityServer : ServerFixture {
    IdentityServer() { client = NewGuest(); }

    // The fold over the comma writes the values from left to right, so the arguments must stand in
    // the order of the packet's fields.
    template <typename... Values>
    static std::string Packet(RpcEnum operation, const Values&... values) {
        NetPack packet(operation);
        (Write(packet, values), ...);
        return packet.Buffer();
    }
    // The argument's type alone picks the overload. A string literal would go to the bool one,
    // because pointer to bool is a built-in conversion and beats the one to std::string; callers
    // therefore wrap literals in std::string.
    static void Write(NetPack& packet, const std::string& text) { packet.WriteString(text); }
    static void Write(NetPack& packet, bool value) { packet.WriteBool(value); }
    static void Write(NetPack& packet, int value) { packet.WriteInt32(value); }
    static void Write(NetPack& packet, float value) { packet.WriteFloat(value); }

    // Looks only at the body. The HTTP status is dropped, since refusals are expected as packets
    // too.
    static NetPack Send(const RawClient& from, const std::string& packet) {
        return NetPack(from.Request("POST", "/client_rpc", packet).body);
    }
    template <typename... Values>
    NetPack Ask(RpcEnum operation, const Values&... values) const {
        return Send(client, Packet(operation, values...));
    }

    // These calls return the result code.
    int Register(const std::string& id, const std::string& number, const std::string& name = Name) const {
        // The packet takes number and name before the id, unlike the parameters of this method.
        return Ask(RpcEnum::Rpc_center_nric_set, number, name, id, false, Game).ReadUInt16();
    }
    int Copy(const std::string& from, const std::string& to) const {
        return Ask(RpcEnum::Rpc_nric_copy_to, from, to, Game).ReadUInt16();
    }
    int Report(int day, int seconds, float amount) const {
        // The parameter types matter here: 12.5 becomes a float on the way in, while a double
        // passed on to Ask would fit several Write overloads equally well and not compile.
        return Ask(RpcEnum::Rpc_nric_online_time_set, Own, day, seconds, Game, amount).ReadUInt16();
    }

    // "birth, changes left", or the result code.
    std::string Identity(const std::string& id) const {
        NetPack reply = Ask(RpcEnum::Rpc_center_nric_birthday, id, Game);
        // Reads further only after code 1, which stands for success throughout these tests.
        if (const int code = reply.ReadUInt16(); code != 1) return std::to_string(code);
        // Needs its own statement: the order in which function arguments are evaluated is not
        // fixed, and two reads inside format could swap.
        const int64_t birth = reply.ReadInt64();
        return fmt::format("{}, {}", birth, reply.ReadUInt8());
    }

    // "day, seconds, amount", or the result code.
    std::string Played() const {
        NetPack reply = Ask(RpcEnum::Rpc_nric_online_time_get, Own, Game);
        if (const int code = reply.ReadUInt16(); code != 1) return std::to_string(code);
        // Declarators are evaluated from left to right, so day is read before seconds.
        const int day = reply.ReadInt32(), seconds = reply.ReadInt32();
        return fmt::format("{}, {}, {}", day, seconds, reply.ReadFloat());
    }

    // Takes the server's clock, not the real one. At its start it is 22:13 UTC but already 06:13
    // of the next day in China, so a day counted in UTC would be one too low.
    int Today() const { return DayInChina(server.clock.UtcNow().UnixSeconds()); }

    const std::string Own = "5000000001", Device = "guest_abc";
};

// Code 4 means that nothing is known yet. After the first registration one change is left, and
// neither name, number nor device id may appear in any row.
TEST_F(IdentityServer, KeepsADayOfBirthAndForgetsWhoItWas) {
    EXPECT_EQ(Identity(Own), "4");
    EXPECT_EQ(Register(Own, Child), 1);
    EXPECT_EQ(Identity(Own), fmt::format("{}, 1", ChildsBirth));
    EXPECT_EQ(Register(Device, Child), 1);
    const std::string rows = AllRows();
    for (const std::string& secret : {Name, Child, Device}) EXPECT_THAT(rows, Not(HasSubstr(secret)));
}

// The first five calls use up the checks, whatever their result. Repeating the registered identity
// still gives 1, another one gives 6, and an hour later checks are possible again.
TEST_F(IdentityServer, ChecksNameAndNumberFiveTimes) {
    EXPECT_EQ(Register(Own, Child, "Zhang"), 10);
    // This number and the next have correct check digits, so only their content can fail: 30
    // February here, then a region starting with 10, which no province has.
    EXPECT_EQ(Register(Own, "110105199002300001"), 150);
    EXPECT_EQ(Register(Own, "100105200001010006"), 150);
    EXPECT_EQ(Register(Own, "110105201203100007"), 150);
    EXPECT_EQ(Register(Own, Child), 1);
    for (int again = 0; again < 10; ++again) EXPECT_EQ(Register(Own, Child), 1);
    EXPECT_EQ(Register(Own, Adult), 6);
    server.clock.Advance(std::chrono::hours(1));
    // Again with correct check digits: a birth in 1891, and one in December 2026, which is still
    // to come for a clock in 2023.
    EXPECT_EQ(Register(Own, "110105189101010000"), 150);
    EXPECT_EQ(Register(Own, "110105202612280006"), 150);
    EXPECT_EQ(Register(Own, Adult), 1);
}

// Own spends its change on Adult, so 143 answers both a direct registration and a copy of the
// device's Child. A copy to a fresh id succeeds and takes the changes left along with the birth.
TEST_F(IdentityServer, AnIdentityChangesOnceAlsoByWayOfADevice) {
    EXPECT_EQ(Register(Own, Child), 1);
    EXPECT_EQ(Register(Own, Adult), 1);
    EXPECT_EQ(Register(Own, Child), 143);
    EXPECT_EQ(Register(Device, Child), 1);
    EXPECT_EQ(Copy(Device, Own), 143);
    EXPECT_EQ(Copy("guest_unknown", Own), 4);
    EXPECT_EQ(Copy(Device, "guest_other"), 1);
    EXPECT_EQ(Identity("guest_other"), Identity(Device));
}

TEST_F(IdentityServer, ShowsNobodyAnothersIdentity) {
    EXPECT_EQ(Register(Own, Child), 1);
    EXPECT_EQ(Register(Device, Child), 1);
    client = NewGuest();
    // Code 11 refuses an id that is not the caller's, whether or not it exists.
    for (const char* foreign : {"5000000001", "1", "2", ""}) EXPECT_EQ(Identity(foreign), "11") << foreign;
    // The first guest registered this device, but another guest gets the same 4 as for an unknown
    // one and learns nothing from it.
    EXPECT_EQ(Identity(Device), "4");
    // One foreign id is enough for a refusal, as the source here and as the target below.
    EXPECT_EQ(Copy(Own, "5000000002"), 11);
    EXPECT_EQ(Copy(Device, Own), 11);

    const std::string question = Packet(RpcEnum::Rpc_center_nric_birthday, Own, Game);
    EXPECT_EQ(Send(NewClient(), question).Buffer(), AsksForLogin);
    // Lies in 2033, long after the server's clock. The ban answers with its own type of packet
    // although the token is still good.
    server.Sql("UPDATE accounts SET banned_until = 2000000000");
    EXPECT_EQ(Send(client, question).NetPackType(), NetPack::BANPACKETTYPE);
}

// Seconds and amount keep their maximum separately: (1800, 12.5) and (600, 50) give 1800 and 50.
// Seconds start again each day, the amount each month.
TEST_F(IdentityServer, WhatWasPlayedNeverBecomesLess) {
    EXPECT_EQ(Played(), "4");
    EXPECT_EQ(Report(Today(), 1800, 12.5), 1);
    EXPECT_EQ(Report(Today(), 600, 50), 1);
    EXPECT_EQ(Report(Today() + 1, 0, 0), 1);  // A report for tomorrow must not hide today's.
    EXPECT_EQ(Played(), fmt::format("{}, 1800, 50", Today()));
    server.clock.Advance(std::chrono::days(1));
    EXPECT_EQ(Played(), fmt::format("{}, 0, 50", Today()));
    server.clock.Advance(std::chrono::days(20));  // Until December.
    EXPECT_EQ(Report(Today(), 60, 0), 1);
    EXPECT_EQ(Played(), fmt::format("{}, 60, 0", Today()));

    const float notANumber = std::numeric_limits<float>::quiet_NaN();
    // The first entry spells out std::tuple to fix the type of the list. Day offsets of 2 either
    // way are refused, while the report for tomorrow above was taken. NaN needs a case of its own
    // because every ordered comparison with it is false, so a check for "less than 0" lets it
    // pass.
    for (const auto& [day, seconds, amount] : {std::tuple(-2, 1, 1.f),
                                               {2, 1, 1.f},
                                               {0, 86'401, 1.f},
                                               {0, -1, 1.f},
                                               {0, 1, -1.f},
                                               {0, 1, notANumber},
                                               {0, 1, 1 / 0.f}})
        EXPECT_EQ(Report(Today() + day, seconds, amount), 10);
}

TEST_F(IdentityServer, AnswersEveryPacket) {
    // Replaces the guest by a client without a login, as these packets must be answered before
    // one.
    client = NewClient();
    const std::string hello = Miscs::ToHex(Ask(RpcEnum::Rpc_get_meta, std::string("sdk")).Buffer());
    EXPECT_THAT(hello, StartsWith("870d00000000000000000009003132372e302e302e31"));  // "127.0.0.1"
    NetPack unknown = Ask(RpcEnum::Rpc_meta_list, std::string("chat"));
    EXPECT_EQ(unknown.Body(), std::string(8, '\0'));
    EXPECT_EQ(Ask(RpcEnum::Rpc_timestamp).ReadInt64(), 1'700'000'000);
    EXPECT_EQ(client.Get("/timestamp").body, "1700000000");
    EXPECT_EQ(Ask(RpcEnum::Rpc_log, Name, Name, Name, Name).ReadUInt16(), 1);
    // With two numbers this operation gets as far as its own answer, 121. With one it is 10, as
    // for a timestamp with a field too many and for a body shorter than the 16-bit operation
    // number.
    EXPECT_EQ(Ask(RpcEnum::Rpc_check_identity, 1, 2).ReadUInt16(), 121);
    EXPECT_EQ(Ask(RpcEnum::Rpc_game_login, 1).ReadUInt16(), 2);
    EXPECT_EQ(Ask(RpcEnum::Rpc_check_identity, 1).ReadUInt16(), 10);
    EXPECT_EQ(Ask(RpcEnum::Rpc_timestamp, 1).ReadUInt16(), 10);
    EXPECT_EQ(Send(client, "\x87").ReadUInt16(), 10);
    EXPECT_THAT(client.Get("/zh/brass-moor/support").body, HasSubstr("runs this server"));
}

// A relay packet starts with the number of the inner operation, and the gateway's kind has 32 more
// bits before the inner fields. Both must give what the direct packet gives: 4 without an
// identity, and the request for a login to strangers.
TEST_F(IdentityServer, AnswersARelayedPacketByTheSameRules) {
    NetPack byLogin(RpcEnum::Rpc_login_relay_to_center), byGateway(RpcEnum::Rpc_gateway_relay), twice = byLogin;
    byLogin.WriteUInt16(uint16_t(RpcEnum::Rpc_center_nric_birthday));
    byGateway.WriteUInt16(uint16_t(RpcEnum::Rpc_center_nric_birthday));
    byGateway.WriteUInt32(7);
    twice.WriteUInt16(uint16_t(RpcEnum::Rpc_login_relay_to_center));
    for (NetPack* relay : {&byLogin, &byGateway}) {
        relay->WriteString(Own);
        relay->WriteString(Game);
        EXPECT_EQ(Send(client, relay->Buffer()).ReadUInt16(), 4);
        EXPECT_EQ(Send(NewClient(), relay->Buffer()).Buffer(), AsksForLogin);
    }
    // A relay inside a relay is not unpacked but answered with 2.
    EXPECT_EQ(Send(client, twice.Buffer()).ReadUInt16(), 2);
}

}  // namespace packet_routes_test
