#include "online/services/service_client.h"

#include <gmock/gmock.h>

#include <chrono>
#include <optional>
#include <string>
#include <vector>

#include "engine/task/event.h"
#include "engine/text/bytes.h"
#include "online/online_app.h"
#include "online/scripted_peer.h"
#include "online/services/service_call.h"
#include "online/services/small_clients.h"
#include "support/expected_log.h"

namespace service_client_test {

using testing::StartsWith;

struct Calls : testing::Test {
    // Returns "METHOD TARGET|three headers|BODY". A missing header is "-".
    std::string LastRequest() const {
        const PeerRequest request = peer.Requests().back();
        std::string text = request.method + " " + request.target;
        for (const char* name : {"Accept", "Accept-Encoding", "Content-Type"}) {
            text += "|" + request.headers.First(name).value_or("-");
        }
        return text + "|" + request.body;
    }

    ScriptedPeer peer;
    OnlineApp app;
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url("/dropped/path")};
    QuestionnaireClient questionnaire{"", http};
};

TEST_F(Calls, EachKindOfRequestHasItsForm) {
    peer.On("", PeerAnswer::Ok("\xEF\xBB\xBF{}"));
    EXPECT_TRUE(app.Await(TimeClient("///", http).UtcNowAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "GET /Time/UtcNow|application/json|gzip|-|");
    app.Await(ConfiguratorClient(peer.Url("/v2//"), http).ConfigurationsAsync());
    EXPECT_EQ(LastRequest(),
              "POST /v2/Configurator/Configurations|application/json|gzip|application/json; charset=utf-8|");
    app.Await(questionnaire.GetByUrlAsync({}));
    EXPECT_EQ(LastRequest(), "POST /Questionnaire/GetByUrl|application/json|gzip|application/json|{}");

    peer.On("", PeerAnswer::Ok("not read"));
    EXPECT_TRUE(app.Await(AccessTokenClient("", http).RefreshAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "PUT /AccessToken/Refresh|-|gzip|application/json; charset=utf-8|");
}

TEST_F(Calls, HaveOneLimitWithTheRenewalOfTheirSession) {
    peer.On("", PeerAnswer::Status(401, R"({"error":10001})"));
    Event<bool> renewed;
    http.DefaultRequestHeaders().Set("Authorization", "Bearer old");
    http.RenewBy([&](const std::string&, const HttpResponse&) { return renewed.Next(); });
    http.Timeout = std::chrono::seconds(1);
    const Task<HttpOutcome> call = http.Send({.url = "/"});
    app.RunUntil([&] { return app.time.Advance(0.1), call.Done(); });
    ASSERT_FALSE(call.Answer().IsOk());
    EXPECT_EQ(call.Answer().Error().kind, HttpFailure::Kind::Timeout);
}

struct Arguments {
    std::string name;
    std::optional<int> absent;
    bool flag = true;
    std::vector<int> ids;
    RECORD(Arguments, name, absent, flag, ids)
};

struct Order {
    int64_t OrderId = 0;
    RECORD(Order, OrderId)
};

TEST_F(Calls, APolicyAndAQueryServeOtherServices) {
    constexpr auto Count = Operation<Order, int, Arguments>(HttpMethod::Post, "/Count").NotFoundAs("Nobody");
    const ServiceClient client("", http, {.dialect = BackendJson, .responseLog = "[Shop] received response: "});
    const ExpectedLog responses("[Shop]");
    const auto count = [&](const PeerAnswer& answer) {
        peer.On("/Count", answer);
        return app.Await(client.Call(Count, {.name = "a b&玩", .ids = {1, 2}}, {42}));
    };
    EXPECT_EQ(count(PeerAnswer::Ok("3")).Unwrap(), 3);
    EXPECT_EQ(peer.Requests()[0].target, "/Count?name=a%20b%26%E7%8E%A9&flag=true&ids=1%2C2");
    EXPECT_EQ(peer.Requests()[0].body, R"({"orderId":"42"})");
    EXPECT_THAT(count(PeerAnswer::Ok("null")).Error().what(), StartsWith("Could not deserialize"));
    EXPECT_THAT(count(PeerAnswer::Status(404, R"({"error":2})")).Error().what(), StartsWith("Nobody\n"));
    EXPECT_EQ(responses.Lines().back(), "[Shop] received response: NotFound");
}

TEST_F(Calls, BodiesAreCompressedFrom800CharactersOnWhenAsked) {
    const auto send = [&](size_t characters) {
        std::string url;
        for (size_t i = std::string(R"({"url":""})").size(); i < characters; ++i) url += "é";
        app.Await(questionnaire.GetByUrlAsync({url}));
        return peer.Requests().back();
    };
    const PeerRequest plain = send(800);
    EXPECT_FALSE(plain.headers.First("Content-Encoding"));
    questionnaire.EnableRequestCompression = true;
    EXPECT_FALSE(send(799).headers.First("Content-Encoding"));
    EXPECT_EQ(send(800).headers.First("Content-Encoding"), "gzip");
    EXPECT_EQ(Miscs::Gunzip(peer.Requests().back().body), plain.body);
}

TEST_F(Calls, EveryFailureHasItsMessageAndCode) {
    const std::string null = "Response was null which was not expected.";
    const std::string undecodable = "Could not deserialize the response body stream as Pandrel.";
    const std::string unexpected = "The HTTP status code of the response was not expected ";
    const struct {
        PeerAnswer answer;
        std::string message;
        int status, error;
        std::string response;
    } cases[] = {
        {PeerAnswer::Ok("null"), null, 200, 100, ""},
        {PeerAnswer::Ok(""), null, 200, 100, ""},
        {PeerAnswer::Ok(R"({"answered":null})"), undecodable + "Questionnaire.V1.AnswerStatusReply.", 200, 100, ""},
        {PeerAnswer::Ok("{\"a\":" + std::string(100'000, '[')), undecodable + "Questionnaire.V1.AnswerStatusReply.",
         200, 100, ""},
        {PeerAnswer::Status(400, R"({"error":20003})"), "Bad Request", 400, 20003, ""},
        {PeerAnswer::Status(401, R"({"error":10001,"msg":null})"), "Unauthorized", 401, 10001, ""},
        {PeerAnswer::Status(400, R"({"error":20005,"errordetails":{"a":5,"b":[{}],"c":null}})"), "Bad Request", 400,
         20005, ""},
        {PeerAnswer::Status(400, "null"), null, 400, 100, ""},
        {PeerAnswer::Status(400, "<html>"), undecodable + "Services.Core.Errors.ErrorResponse.", 400, 100, ""},
        {PeerAnswer::Status(500, std::string(600, 'x')), "Server Error", 500, 100, std::string(512, 'x')},
        {PeerAnswer::Status(204), unexpected + "(204).", 204, 100, "(null)"},
        {PeerAnswer::Status(404, R"({"error":2})"), unexpected + "(404).", 404, 100, R"({"error":2})"},
        {PeerAnswer::Status(429), unexpected + "(429).", 429, 33, "(null)"},
        {PeerAnswer::CutOff(), "Error making api request", -1, 30, "(null)"},
        {PeerAnswer::GzipBomb(), "Error making api request", -1, 30, "(null)"},
        {PeerAnswer::Ok(R"({"answered":true,"more":")" + std::string(2 << 20, 'x') + "\"}"), "Error making api request",
         -1, 30, "(null)"},
        {PeerAnswer::Hanging(), "Error making api request", -1, 31, "(null)"},
    };
    for (const auto& [answer, message, status, error, response] : cases) {
        peer.On("", answer);
        if (answer.then == PeerAnswer::Then::Hangs) http.Timeout = std::chrono::milliseconds(20);
        const Errors::ApiException failure = app.Await(questionnaire.AnswerStatusAsync({})).Error();
        EXPECT_EQ(failure.what(), message + "\n\nStatus: " + std::to_string(status) + "\nResponse: \n" + response);
        EXPECT_EQ(failure.Result.Error, error) << message;
        EXPECT_EQ(failure.IsRefusal, error > 100) << message;
    }
}

TEST(ApiException, KeepsTheTraceIdAndTheTimeToWait) {
    const auto detail = [](const char* name, const HttpHeaders& headers) {
        return Errors::ApiException("", 429, "", headers).Result.Errordetails.At(name);
    };
    EXPECT_EQ(detail("TraceId", {{"X-Trace-Id", "first"}, {"x-trace-id", "second"}}), "first");
    EXPECT_EQ(detail("Retry-After", {{"Retry-After", "5"}, {"retry-after", "120"}}), "120");
    EXPECT_EQ(detail("Retry-After", {{"Retry-After", "Wed, 21 Oct 2015 07:28:00 GMT"}}), "0");
    EXPECT_EQ(detail("Retry-After", {}), "10");
}

TEST_F(Calls, WithoutANetworkOnlyLoopbackAndGiftCodesAreTried) {
    app.device.network = Reachability::None;
    peer.On("", PeerAnswer::Ok("{}"));
    EXPECT_TRUE(app.Await(TimeClient("", http).UtcNowAsync()).IsOk());

    // Without a network, most calls to a distant server fail at once. Gift codes are still sent.
    HttpClient distant(app.Get<HttpStack>(), app.device, "https://distant.invalid");
    const auto refused = app.Await(ScheduleClient(peer.Url(), distant).RefreshStockInfoGetAsync()).Error();
    EXPECT_EQ(std::pair(refused.StatusCode, refused.Result.Error), std::pair(-100, 30));
    const ServiceClient signIn(peer.Url(), distant, {.offlineError = 10005});
    const auto own = app.Await(signIn.Call(TimeApi::UtcNow)).Error();
    EXPECT_EQ(std::pair(own.StatusCode, own.Result.Error), std::pair(400, 10005));
    EXPECT_EQ(peer.Requests().size(), 1u);

    const GiftCode::V1::GiftCodeClient gifts(peer.Url(), distant);
    EXPECT_TRUE(app.Await(gifts.ExchangeAsync({"code"})).IsOk());
    peer.On("", PeerAnswer::Closing());
    EXPECT_EQ(app.Await(gifts.ExchangeAsync({"code"})).Error().StatusCode, -100);
}

}  // namespace service_client_test
