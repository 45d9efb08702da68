#include "online/services/rpc_client.h"

#include <gmock/gmock.h>

#include <chrono>
#include <stdexcept>
#include <string>

#include "online/online_app.h"
#include "online/scripted_peer.h"
#include "online/services/sdk_http_client.h"
#include "support/expected_log.h"

namespace rpc_client_test {

using namespace std::chrono_literals;

struct Sum {
    int Total = 0;
    RECORD(Sum, Total)
};

struct Rpc : testing::Test {
    RPCClient LookUp(const PeerAnswer& answer, RPCClient::Builder builder) {
        peer.On("/addr", answer);
        builder.resolveURL = "http://localhost:" + std::to_string(peer.Port());
        builder.game = "our game";
        return builder.Build(app);
    }

    ScriptedPeer peer;
    OnlineApp app;
};

TEST_F(Rpc, TheLookupTellsTheServerForHttps) {
    const struct {
        PeerAnswer answer;
        std::string base, overrideHost;
    } cases[] = {{PeerAnswer::Ok("10.1.2.3:7000"), "https://10.1.2.3:17000/", "localhost"},
                 {PeerAnswer::Ok("game.test:60000"), "https://game.test:4464/", ""},
                 {PeerAnswer::Ok("10.1.2.3")},
                 {PeerAnswer::Ok("10.1.2.3:70000")},
                 {PeerAnswer::Ok("")},
                 {PeerAnswer::Status(500, "10.1.2.3:7000")},
                 {PeerAnswer::Rubbish()}};
    for (const auto& [answer, base, overrideHost] : cases) {
        const RPCClient client = LookUp(answer, RPCClient::Builder().WithHttpsTransport());
        app.Await(client.Ready());
        if (base.empty()) {
            EXPECT_THROW(client.AsHttpClient(), std::runtime_error) << answer.bytes;
            EXPECT_THROW(app.Await(client.CallRpc<Sum>("sum", Sum(), 0s)), std::runtime_error);
        } else {
            EXPECT_EQ(client.AsHttpClient().BaseAddress(), base);
            EXPECT_EQ(client.AsHttpClient().OverrideHost(), overrideHost);
        }
    }
    EXPECT_EQ(peer.Requests()[0].target, "/addr?game=our%20game");

    for (const char* server : {"1.2.3.4", "1.2.3.4:443"}) EXPECT_TRUE(RPCClient::IsValidIPv4Endpoint(server));
    for (const char* server : {"", "1.2.3.4:70000", "1.2.3.4:1:2", "[::1]:443", "game.test"}) {
        EXPECT_FALSE(RPCClient::IsValidIPv4Endpoint(server)) << server;
    }
}

TEST_F(Rpc, ACallWaitsForTheLookup) {
    const auto here = PeerAnswer::Ok("127.0.0.1:" + std::to_string(peer.Port()));
    const RPCClient client = LookUp(here, {.customHeaders = {{"x-own", "1"}}});
    peer.On("/sum", PeerAnswer::Status(202, R"({"Total":5})"));
    EXPECT_EQ(app.Await(client.CallRpc<Sum>("sum", Sum{2}, std::chrono::milliseconds::max())).Total, 5);
    EXPECT_EQ(peer.Requests().at(1).body, R"({"Total":2})");
    EXPECT_EQ(peer.Requests().at(1).headers.First("x-own"), "1");

    client.AsHttpClient().SetOverrideHost("game.test");
    peer.On("/sum", PeerAnswer::Status(404, "abc"));
    try {
        app.Await(client.CallRpc<Sum>("sum", Sum(), 0s));
        ADD_FAILURE();
    } catch (const RPCHttpRequestException& refusal) {
        EXPECT_EQ(refusal.what() + refusal.Data, "NotFoundabc");
    }
    EXPECT_EQ(peer.Requests().at(2).headers.First("Host"), "game.test");
}

TEST_F(Rpc, APostEndsInACode) {
    const PandrelSdkHttpClient client(app, peer.Url("/dropped"), false, CertificateValidationPolicy::Loose);
    const auto post = [&](const PeerAnswer& answer) {
        peer.On("/functions/sum", answer);
        return app.Await(client.CallFunction<Sum, int>("sum", Sum()));
    };
    const auto good = post(PeerAnswer::Ok(R"({"Total":5})"));
    EXPECT_TRUE(good.Ok && good.Data.Total == 5 && good.ErrorCode == 0);
    EXPECT_EQ(post(PeerAnswer::Status(503, "not read")).ErrorCode, 10007);
    EXPECT_EQ(post(PeerAnswer::Status(400, R"({"errorCode":77})")).ErrorCode, 77);
    const auto empty = post(PeerAnswer::Status(400));
    EXPECT_TRUE(!empty.Ok && empty.ErrorCode == 0);

    const ExpectedLog unreadable("response"), failed("SdkClient.Post(): ");
    EXPECT_EQ(post(PeerAnswer::Status(400, "<html>")).ErrorCode, 10003);
    EXPECT_EQ(post(PeerAnswer::Closing()).ErrorCode, 10003);
    peer.On("/slow", PeerAnswer::Hanging());
    EXPECT_EQ(app.Await(client.Post<Sum, int>("/slow", Sum(), 20ms)).ErrorCode, 10006);

    app.device.network = Reachability::None;
    const PandrelSdkHttpClient distant(app, "https://distant.invalid", false, CertificateValidationPolicy::Loose);
    EXPECT_EQ(app.Await(distant.Post<Sum, int>("/sum", Sum())).ErrorCode, 10005);
}

}  // namespace rpc_client_test
