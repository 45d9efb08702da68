#include "online/realname/net/real_name_api.h"

#include <gmock/gmock.h>

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <exception>
#include <optional>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/files/temporary_folder.h"
#include "engine/task/main_thread.h"
#include "engine/time/wall_clock.h"
#include "online/accounts/account_app.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/net/base_api.h"
#include "online/realname/net/time_fixer.h"
#include "online/scripted_peer.h"

namespace real_name_api_test {

using testing::AllOf;
using testing::Each;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;

constexpr int64_t Birth = 1'331'308'800;  // 2012-03-10 in China.

std::string FromHex(std::string_view digits) {
    std::string bytes;
    for (size_t i = 0; i < digits.size(); i += 2)
        bytes += char(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16));
    return bytes;
}

const std::string Registered = FromHex("87a30000000000010000295a4f00000000010403020103002a2a2a00");
const std::string Zipped =
    FromHex("000000801f8b08000000000002036b5fcc00028c0c0c9a51fe60160b3313233383969616030037cdec2b1c000000");
const std::string CutOff = FromHex("87a300000000000100");

struct RealNameCalls : testing::Test {
    RealNameCalls() {
        app.Get<CommonAgent>().Init("guest");
        peer.On("/addr", PeerAnswer::Ok(fmt::format("127.0.0.1:{}", peer.Port())));
    }

    // Advances the clock, so that a call proceeds to its next try.
    template <typename T>
    T Await(const Task<T>& task) {
        app.PlayUntil([&] { return task.Done(); });
        return task.Answer();
    }

    RealNameApi::Identity Fetch() { return Await(api.GetRealNameInfo("5000000007", failed, 2)); }

    std::vector<PeerRequest> Packets() const {
        std::vector<PeerRequest> packets;
        for (const PeerRequest& request : peer.Requests())
            if (request.target == "/client_rpc") packets.push_back(request);
        return packets;
    }

    ScriptedPeer peer;
    TemporaryFolder machine;
    AccountApp app{machine / "player", ServiceSettings::ForEmbeddedServer(peer.Url())};
    RealNameApi& api = app.Get<RealNameApi>();
    std::vector<bool> failures;  // For each failed call, whether its last try threw.
    RealNameApi::Failed failed = [this](const std::exception_ptr& error) { failures.push_back(error != nullptr); };
};

TEST_F(RealNameCalls, AnIdentityComesPlainOrZipped) {
    for (const std::string& reply : {Registered, Zipped}) {
        peer.On("/client_rpc", PeerAnswer::Ok(reply));
        const RealNameApi::Identity identity = Fetch();
        EXPECT_EQ(identity.err, Err::Success);
        EXPECT_EQ(identity.birthUnix, Birth);
        EXPECT_EQ(identity.remainModifyTimes, 1);
        EXPECT_EQ(identity.hashResult, 0x01020304u);
        EXPECT_EQ(identity.personName, "***");
        EXPECT_FALSE(identity.isPending);
    }
    EXPECT_EQ(Packets().front().body,
              FromHex("87a300000000000a0035303030303030303037") + FromHex("0900") + "ardentide");
    EXPECT_EQ(peer.Requests().front().target, "/addr?game=ardentide&svr=sdk");
}

// Without a check, a truncated reply could make the player an adult born in 1970.
TEST_F(RealNameCalls, AReplyThatCannotBeTrueIsAFailedTry) {
    std::string ofTomorrow = Registered;
    ofTomorrow[13] = 1;
    for (const std::string& reply : {CutOff, Registered.substr(0, Registered.size() - 1), ofTomorrow}) {
        peer.On("/client_rpc", PeerAnswer::Ok(reply));
        const RealNameApi::Identity identity = Fetch();
        EXPECT_EQ(identity.err, Err::ConnectError);
        EXPECT_EQ(identity.birthUnix, 0);
    }
    EXPECT_THAT(Packets(), SizeIs(6));
    EXPECT_EQ(failures, std::vector(3, true));

    const size_t before = Packets().size();
    peer.On("/client_rpc",
            [&](const PeerRequest&) { return PeerAnswer::Ok(Packets().size() == before + 1 ? CutOff : Registered); });
    EXPECT_EQ(Fetch().birthUnix, Birth);
}

TEST_F(RealNameCalls, WhoIsBeingCheckedHasNoBirthYet) {
    const std::string pending =
        Registered.substr(0, 9) + FromHex("ffffffffffffff7f") + Registered.substr(17, 10) + '\1';
    peer.On("/client_rpc", PeerAnswer::Ok(pending));
    const RealNameApi::Identity identity = Fetch();
    EXPECT_EQ(identity.err, Err::Success);
    EXPECT_TRUE(identity.isPending);
}

TEST_F(RealNameCalls, RefusalsAreToldApart) {
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("fea30000000000")));
    EXPECT_EQ(Fetch().err, Err::Banned);
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("ffa30000000000")));
    EXPECT_EQ(Fetch().err, Err::Offline);
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a300000000000400")));
    EXPECT_EQ(Fetch().err, Err::Not_found);
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a200000000008f0003")));
    const auto changed = Await(api.SetRealNameInfo("张三", "11010519910101000X", "5000000007", false, failed, 1));
    EXPECT_EQ(changed.err, Err::Change_times_max);
    EXPECT_EQ(changed.remainModifyTimes, 3);
    EXPECT_TRUE(failures.empty());

    for (const PeerAnswer& none : {PeerAnswer::Ok(FromHex("ffffffff")), PeerAnswer::Status(404), PeerAnswer::Ok()}) {
        peer.On("/client_rpc", none);
        EXPECT_EQ(Fetch().err, Err::ConnectError);
    }
    EXPECT_EQ(failures, std::vector(3, false));
}

TEST_F(RealNameCalls, ASilentServerIsNotWaitedForLong) {
    app.Get<AsyncRpcHttpAgent>().TimeOutMilliseconds = 50;
    peer.On("/client_rpc", PeerAnswer::Hanging());
    EXPECT_EQ(Fetch().err, Err::ConnectError);
    EXPECT_EQ(failures, std::vector{true});
    // Counts the tries in the log, because a request may end before the peer has received it.
    EXPECT_THAT(app.Need<KitLog>().FindLog("ReCall fail"), SizeIs(2));
}

TEST_F(RealNameCalls, AnUnknownCodeIsTold) {
    std::vector<Err> unknown;
    app.Get<BaseApi>().UnKnownErr.Listen(app, [&](Err code) { unknown.push_back(code); });
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a300000000002a00")));
    EXPECT_EQ(Fetch().err, Err(42));
    EXPECT_EQ(unknown, std::vector{Err(42)});
}

TEST_F(RealNameCalls, PlayIsReportedAndFetched) {
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a500000000000100")));
    Await(api.SetPlayedTime("5000000007", {8511, 1800, 12.5}, failed, 2));
    Await(api.SetPlayedTime("5000000007", {8511, 1800, 0}, failed, 2));
    const std::vector<PeerRequest> sent = Packets();
    ASSERT_THAT(sent, SizeIs(2));
    EXPECT_EQ(sent[0].body,
              FromHex("87a500000000000a00353030303030303030373f210000080700000900617264656e7469646500004841"));
    EXPECT_EQ(sent[1].body, sent[0].body.substr(0, sent[0].body.size() - 4));

    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a4000000000001003f2100000807000000004841")));
    const RealNameApi::PlayedTime played = Await(api.GetPlayedTime("5000000007", failed, 2));
    EXPECT_EQ(std::tuple(played.day, played.playedSeconds, played.purchaseAmount), std::tuple(8511, 1800, 12.5f));
    peer.On("/client_rpc", PeerAnswer::Ok(FromHex("87a400000000000400")));
    EXPECT_EQ(Await(api.GetPlayedTime("5000000007", failed, 2)).day, -1);
}

TEST_F(RealNameCalls, ARedirectLeadsToAnotherServerButNotForever) {
    ScriptedPeer other;
    other.On("/client_rpc", PeerAnswer::Ok(Registered));
    peer.On("/client_rpc", PeerAnswer::Redirect(308, other.Url("/client_rpc")));
    EXPECT_EQ(Fetch().birthUnix, Birth);

    other.On("/client_rpc", PeerAnswer::Redirect(308, peer.Url("/client_rpc")));
    const size_t before = Packets().size() + other.Requests().size();
    Await(api.GetRealNameInfo("5000000007", failed, 1));
    EXPECT_EQ(Packets().size() + other.Requests().size() - before, 21u);

    peer.On("/client_rpc", PeerAnswer::Redirect(308, "http://example.org/client_rpc"));
    EXPECT_EQ(Fetch().err, Err::ConnectError);
}

TEST_F(RealNameCalls, AnAddressThatWasNotFoundIsSoughtAgain) {
    peer.On("/client_rpc", PeerAnswer::Ok(Registered));
    for (const PeerAnswer& none : {PeerAnswer::Status(500), PeerAnswer::Ok("a:b:c"), PeerAnswer::Ok()}) {
        peer.On("/addr", none);
        EXPECT_EQ(Await(api.GetRealNameInfo("5000000007", failed, 1)).err, Err::ConnectError);
    }
    EXPECT_THAT(Packets(), SizeIs(0));
    peer.On("/addr", PeerAnswer::Ok(fmt::format("127.0.0.1:{}", peer.Port())));
    EXPECT_EQ(Fetch().birthUnix, Birth);
}

TEST_F(RealNameCalls, TheLoginServerNamesTheOthers) {
    auto& servers = app.Get<BaseApi>();
    peer.On("/client_rpc", [&](const PeerRequest&) {
        NetPack reply;
        reply.WriteInt32(7);
        reply.WriteString("gw");
        reply.WriteUInt16(8362);
        return PeerAnswer::Ok(reply.Buffer());
    });
    EXPECT_TRUE(Await(servers.Init(ServerType::sdk, false)));
    EXPECT_EQ(servers.SdkSvr, (ServerAddress{"gw", 8362}));
    EXPECT_EQ(servers.LoginPort(), peer.Port());
    EXPECT_EQ(Packets().front().body, FromHex("870d0000000000030073646b"));
    EXPECT_EQ(Await(servers.GetSvrIpFromLogin(ServerType::sdk)), std::nullopt);  // The address has not changed.
    EXPECT_EQ(Await(servers.FetchServerAddress("sdk", {}, 1)), (ServerAddress{"gw", 8362}));
}

TEST_F(RealNameCalls, NameAndNumberReachTheServerAndNoLog) {
    EXPECT_EQ(Await(api.SetRealNameInfo("", "11010519910101000X", "5000000007", false, failed, 2)).err,
              Err::Unknow_error);
    EXPECT_THAT(Packets(), SizeIs(0));

    std::vector<std::string> lines;
    const LogTap tap([&](LogLevel, std::string_view line) { lines.emplace_back(line); });
    peer.On("/client_rpc", PeerAnswer::Status(500));
    Await(api.SetRealNameInfo("张三", "11010519910101000X", "5000000007", false, failed, 2));
    EXPECT_THAT(Packets().back().body, AllOf(HasSubstr("张三"), HasSubstr("11010519910101000X")));
    for (const std::string& line : app.Need<KitLog>().GetAllLog()) lines.push_back(line);
    EXPECT_THAT(lines, Each(AllOf(Not(HasSubstr("张三")), Not(HasSubstr("11010519910101000X")))));
}

struct ServerClock : RealNameCalls {
    ServerClock() {
        peer.On("/timestamp", [this](const PeerRequest&) { return PeerAnswer::Ok(std::to_string(serverTime)); });
    }

    void RunSeconds(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            app.time.Advance(1);
            device.Advance(std::chrono::seconds(1));
            app.Need<MainThread>().RunQueued();
        }
    }
    void AwaitAnswer(size_t count) {
        app.RunUntil([&] {
            return std::ranges::count(peer.Requests(), "/timestamp", &PeerRequest::target) == ptrdiff_t(count);
        });
        app.RunUntil([&] { return app.Need<KitLog>().FindLog("Reflesh NetTime result").size() == count; });
    }

    std::atomic<int64_t> serverTime = 1'800'000'000;
    ManualWallClock& device = app.Need<ManualWallClock>();
    TimeFixer& clock = app.Get<TimeFixer>();
};

TEST_F(ServerClock, CountsOnWhateverTheDeviceShows) {
    EXPECT_EQ(clock.Time(), device.Now());
    clock.Start();
    AwaitAnswer(1);
    EXPECT_EQ(clock.Time().UnixSeconds(), 1'800'000'000);
    EXPECT_FALSE(clock.IsProven());

    RunSeconds(10);
    device.Advance(std::chrono::hours(5));
    EXPECT_EQ(clock.Time().UnixSeconds(), 1'800'000'010);

    serverTime = 1'800'000'100;  // More time has passed than the game has counted, because the device slept.
    RunSeconds(1);
    AwaitAnswer(2);
    EXPECT_EQ(clock.Time().UnixSeconds(), 1'800'000'100);
}

TEST_F(ServerClock, TrustsNoAnswerThatTheMachineHasSleptOver) {
    bool hasSlept = false;
    peer.On("/timestamp", [&](const PeerRequest&) {
        if (!std::exchange(hasSlept, true)) device.Advance(std::chrono::hours(5));
        return PeerAnswer::Ok(std::to_string(serverTime));
    });
    clock.Start();
    AwaitAnswer(1);
    RunSeconds(1);
    AwaitAnswer(2);
}

TEST_F(ServerClock, StaysTheDevicesUntilItIsAnsweredAndAsksAgain) {
    peer.On("/timestamp", PeerAnswer::Ok("abc"));
    clock.Start();
    AwaitAnswer(1);
    EXPECT_EQ(clock.Time(), device.Now());
    peer.On("/timestamp", PeerAnswer::Ok(" 1800000000\n"));
    RunSeconds(61);
    AwaitAnswer(2);
    EXPECT_EQ(clock.Time().UnixSeconds(), 1'800'000'000);
}

}  // namespace real_name_api_test
