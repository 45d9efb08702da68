#include "online/realname/idcheck/idcheck_client.h"

#include <gmock/gmock.h>

#include <string>

#include "engine/text/bytes.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"

namespace idcheck_client_test {

using namespace Idcheck;
using testing::HasSubstr;
using testing::StartsWith;

const std::string Ann =
    R"({"name":"***","gender":"","birthday":1331308800,"province":"","city":"","status":"PASS","changes":1})";

struct IdentityChecks : testing::Test {
    IdentityChecks() { peer.On("", PeerAnswer::Ok("{}")); }

    template <typename Reply>
    std::string Sent(Task<ApiResult<Reply>> call) {
        EXPECT_TRUE(app.Await(std::move(call)).IsOk());
        const PeerRequest request = peer.Requests().back();
        return request.method + " " + request.target + " " + request.body;
    }

    ScriptedPeer peer;
    OnlineApp app;
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url("")};
    IdcheckClient client{peer.Url("//"), http};
};

TEST_F(IdentityChecks, EachOperationHasItsForm) {
    EXPECT_EQ(Sent(client.ValidateAsync({"1101", "张三", 500})),
              R"(POST /Idcheck/Validate {"idcard":"1101","name":"张三","waitms":500})");
    EXPECT_EQ(Sent(client.GetIdentityAsync()), "POST /Idcheck/GetIdentity ");
    EXPECT_EQ(Sent(client.NotifyUserSessionAsync({"a", EventType::SessionEnd})),
              R"(POST /Idcheck/NotifyUserSession {"sessionid":"a","type":"SessionEnd"})");
    EXPECT_EQ(Sent(client.SessionHeartBeatAsync({{}, "b"})), R"(POST /Idcheck/SessionHeartBeat {"deviceid":"b"})");
    EXPECT_EQ(Sent(client.GetPurchasedAmountAsync()), "POST /Idcheck/GetPurchasedAmount ");
    EXPECT_EQ(Sent(client.GameTimeReportAsync({9'007'199'254'740'993, "CN"})),
              R"(POST /Idcheck/GameTimeReport {"seconds":9007199254740993,"country":"CN"})");
    EXPECT_EQ(Sent(client.GetGameTimeAsync({})), "POST /Idcheck/GetGameTime {}");
    EXPECT_EQ(Sent(client.ValidateVNAsync({.UserName = "a", .PhoneNumber = "1", .AgreeTermTime = 7})),
              R"(POST /Idcheck/ValidateVN {"userName":"a","phoneNumber":"1","birthday":0,"agreeTermTime":7})");
    EXPECT_EQ(Sent(client.GetIdentityVNAsync()), "POST /Idcheck/GetIdentityVN ");
}

TEST_F(IdentityChecks, AnIdentityIsReadWholeOrNotAtAll) {
    const auto read = [&](const std::string& user) {
        peer.On("", PeerAnswer::Ok("{\"user\":" + user + "}"));
        return app.Await(client.GetIdentityAsync());
    };
    const std::string more = Ann.substr(0, Ann.size() - 1) + R"(,"Level":{"a":[1]}})";
    const UserIdentity user = read(more).Unwrap().User.value();
    EXPECT_EQ(user.Birthday, 1'331'308'800);
    EXPECT_EQ(user.Status, ValidateStatus::PASS);
    EXPECT_EQ(WriteJson(user, WireJson), more);

    EXPECT_FALSE(read("null").Unwrap().User);
    for (const std::string& damaged : {Ann.substr(0, Ann.find(",\"changes")) + "}", R"({"name":null,)" + Ann.substr(1)})
        EXPECT_THAT(read(damaged).Error().what(), StartsWith("Could not deserialize the response body stream as "
                                                             "Pandrel.Idcheck.V1.GetIdentityResponse."));
}

TEST_F(IdentityChecks, FailuresSayWhatTheServiceMeans) {
    const struct {
        int status;
        const char *ofIdentity, *ofTime;
    } cases[] = {{400, "参数错误", "参数错误"},
                 {401, "Unauthorized", "Unauthorized"},
                 {404, "用户不存在或用户身份证号为空", "The HTTP status code of the response was not expected (404)."},
                 {500, "服务器内部错误", "服务器内部错误"}};
    for (const auto& [status, ofIdentity, ofTime] : cases) {
        peer.On("", PeerAnswer::Status(status, R"({"error":2,"msg":"why"})"));
        EXPECT_THAT(app.Await(client.GetIdentityAsync()).Error().what(), StartsWith(ofIdentity));
        EXPECT_THAT(app.Await(client.GetIdentityVNAsync()).Error().what(), StartsWith(ofIdentity));
        EXPECT_THAT(app.Await(client.GetGameTimeAsync({})).Error().what(), StartsWith(ofTime));
    }
}

TEST_F(IdentityChecks, WithoutANetworkEachCallIsTriedAllTheSame) {
    app.device.network = Reachability::None;
    EXPECT_TRUE(app.Await(client.ValidateAsync({})).IsOk());
    HttpClient far(app.Get<HttpStack>(), app.device, "https://idcheck.invalid");
    EXPECT_THAT(app.Await(IdcheckClient("", far).GetIdentityAsync()).Error().what(), StartsWith("Network Unreachable"));
}

}  // namespace idcheck_client_test
