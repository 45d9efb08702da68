// Tests the game's identity calls over TLS, against the real server.

#include "online/accounts/account_fixture.h"
#include "online/platform/kit/common_agent.h"
#include "online/realname/net/real_name_api.h"
#include "online/realname/net/time_fixer.h"

namespace real_name_server_test {

// The order of the members matters: app needs the folder of machine and the port and pin of
// server, and api refers into app. They are destroyed in reverse, so app ends before its folder
// and its server do.
struct RealNameServer : testing::Test {
    RealNameServer() {
        app.Get<CommonAgent>().Init("guest");
        EXPECT_EQ(app.Outcome(app.Sdk().Login()), LoginErrorCode::Ok);
    }

    TestServer server{"0.0.0.0"};
    TemporaryFolder machine;
    AccountApp app{machine / "player",
                   ServiceSettings::ForServer(fmt::format("https://127.0.0.1:{}", server.Port()), server.Pin())};
    RealNameApi& api = app.Get<RealNameApi>();
};

TEST_F(RealNameServer, KnowsThePlayerByHisTokenOverTls) {
    const std::string own = std::to_string(app.State().User.Id);
    // The fixture is new for each test, so this player has no identity until the registration
    // below.
    EXPECT_EQ(app.Await(api.GetRealNameInfo(own, {}, 1)).err, Err::Not_found);
    const RealNameApi::Identity set = app.Await(api.SetRealNameInfo("张三", "110105201203100006", own, false, {}, 1));
    EXPECT_EQ(set.err, Err::Success);
    // This is 2012-03-09T16:00 in UTC, hence midnight of 2012-03-10 in China, the date in digits 7
    // to 14 of the card number.
    EXPECT_EQ(set.birthUnix, 1'331'308'800);
    EXPECT_EQ(set.remainModifyTimes, 1);
    EXPECT_EQ(app.Await(api.GetRealNameInfo(own, {}, 1)).birthUnix, set.birthUnix);
    EXPECT_EQ(app.Await(api.SetRealNameInfoByAccountIdOrDeviceId(own, "guest_abc", {}, 1)).birthUnix, set.birthUnix);
    app.Await(api.HeartBeat(own, {}, 1));

    auto& clock = app.Get<TimeFixer>();
    clock.Start();
    // Time() is compared only once the clock is proven, as Start() alone doesn't wait for the
    // server's answer.
    app.RunUntil([&] { return clock.IsProven(); });
    EXPECT_EQ(clock.Time(), server.clock.UtcNow());
    const int today = 8719;  // 2023-11-15, the date in China, in days since 2000-01-01.
    app.Await(api.SetPlayedTime(own, {today, 1800, 12.5}, {}, 1));
    EXPECT_EQ(app.Await(api.GetPlayedTime(own, {}, 1)).purchaseAmount, 12.5);

    // The login server must return the address that the game has used so far.
    auto& servers = app.Get<BaseApi>();
    const BaseApi::Address found = servers.SdkSvr;
    // Without this reset the comparison below would pass even if Init() found nothing.
    servers.SdkSvr.reset();
    EXPECT_TRUE(app.Await(servers.Init(ServerType::sdk, false)));
    EXPECT_EQ(servers.SdkSvr, found);
    EXPECT_EQ(app.Await(api.GetRealNameInfo(own, {}, 1)).err, Err::Success);
}

TEST_F(RealNameServer, AnswersByWayOfTheOtherServers) {
    auto& servers = app.Get<BaseApi>();
    const std::string own = std::to_string(app.State().User.Id);
    // Both calls below send this body. The order of the two strings is part of the request.
    const auto ask = [own](NetPack& packet) {
        packet.WriteString(own);
        packet.WriteString("ardentide");
    };
    const auto read = [&](NetPack& reply) { return servers.GetErrCode(reply); };
    const RpcEnum question = RpcEnum::Rpc_center_nric_birthday;
    EXPECT_EQ(app.Await(servers.CallCenterRpc(question, ask, read, {}, 1)), Err::Not_found);
    servers.SetAccountID(5);
    // CallRpc() returns the raw reply, whose first 16 bits are the error code. CallCenterRpc()
    // above leaves that to the reader it is given.
    EXPECT_EQ(app.Await(servers.CallRpc(question, ask)).value().ReadUInt16(), int(Err::Not_found));
    EXPECT_EQ(app.Await(servers.CallGateWayCheckIdentity(5, 6)).value().ReadUInt16(), int(Err::Token_verify_err));
    EXPECT_EQ(app.Await(servers.FileSvrRpc(RpcEnum::Rpc_file_delete)).value().ReadUInt16(), int(Err::Unknow_error));

    const DateTimeOffset now = server.clock.UtcNow();
    EXPECT_EQ(app.Await(servers.GetNetTimeByGatewaySvr({}, 1)), now);
    // LoginSvr is dereferenced, so the login server's address must be known by now.
    EXPECT_EQ(app.Await(servers.GetNetTimeBySvr(*servers.LoginSvr, {}, 1)), now);

    // SendLog() reports a failure through its callback, so the flag has to outlive the awaited
    // call.
    bool hasFailed = false;
    const auto failed = [&](const std::exception_ptr&) { hasFailed = true; };
    app.Await(servers.SendLog(ServerType::login, "mac", "1.0", "guest", "a line", failed, 1));
    EXPECT_FALSE(hasFailed);
}

}  // namespace real_name_server_test
