/*
 * Sends requests through HttpStack over real sockets to peers that answer by script, and judges it
 * from both ends. The caller's end is the response or the kind of failure; the peer's end is the
 * list of requests it received, with their headers and the number of the connection each came on.
 * The client resolves relative addresses against the first peer, so that peer is the base origin,
 * and a second one plays a foreign server or a proxy. The tests cover redirects, limits, reuse of
 * connections, cancelling, and the end of the app.
 */
#include "online/platform/http/http_stack.h"

#include <gmock/gmock.h>

#include <chrono>
#include <cstdlib>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/text/bytes.h"
#include "online/online_app.h"
#include "online/platform/http/http_client.h"
#include "online/scripted_peer.h"

namespace http_stack_test {

using namespace std::chrono_literals;
using Kind = HttpFailure::Kind;

struct Stack : testing::Test {
    HttpOutcome Send(const HttpRequest& request) { return app.Await(client.Send(request)); }
    // Nothing means that a response came, whatever its status: a 404 is no failure here.
    std::optional<Kind> FailureOf(const HttpRequest& request) {
        const HttpOutcome outcome = Send(request);
        return outcome.IsOk() ? std::nullopt : std::optional(outcome.Error().kind);
    }

    ScriptedPeer peer;
    OnlineApp app;
    HttpClient client{app.Get<HttpStack>(), app.device, peer.Url()};
};

TEST_F(Stack, CarriesBytesBothWaysAndUnpacksOnce) {
    // The length is given because the text contains a null character, at which it would otherwise
    // end.
    const std::string bytes("a\0b\xFF", 4), packed = Miscs::Gzip(bytes);
    // Packed twice but declared once, so the caller must get the inner gzip untouched. The header
    // is then gone, since it no longer describes the body and would tempt a caller to unpack
    // again.
    peer.On("/echo", PeerAnswer::Status(201, Miscs::Gzip(packed), {{"content-encoding", "gzip"}, {"X-Id", "7"}}));
    const HttpResponse response = Send({HttpMethod::Put, "/echo?a=1", {{"If-None-Match", ""}}, bytes}).Unwrap();
    EXPECT_EQ(response.status, 201);
    EXPECT_EQ(response.body, packed);
    EXPECT_EQ(response.headers.First("x-id"), "7");
    EXPECT_FALSE(response.headers.First("Content-Encoding"));

    const PeerRequest sent = peer.Requests().at(0);
    EXPECT_EQ(sent.method + " " + sent.target, "PUT /echo?a=1");
    EXPECT_EQ(sent.body, bytes);
    // An empty value is still sent, and not taken as a wish to leave the header out.
    EXPECT_EQ(sent.headers.First("If-None-Match"), "");
    EXPECT_FALSE(sent.headers.First("Accept") || sent.headers.First("Content-Type"));
}

TEST_F(Stack, ABadServerGivesAnErrorKind) {
    // Over 100,000 bytes of header lines with no end, after which the peer hangs. The stack has to
    // give up at its limit, as waiting for the end would take until the timeout.
    std::string endlessHead = "HTTP/1.1 200 OK\r\n";
    while (endlessHead.size() < 100'000) endlessHead += "X-Filler: " + std::string(100, 'x') + "\r\n";
    const struct {
        const char* what;
        PeerAnswer answer;
        Kind kind;
    } cases[] = {{"hangs", PeerAnswer::Hanging(), Kind::Timeout},
                 {"drips", PeerAnswer::Dripping(), Kind::Timeout},
                 {"closes", PeerAnswer::Closing(), Kind::Receive},
                 {"cuts off", PeerAnswer::CutOff(), Kind::Receive},
                 {"rubbish", PeerAnswer::Rubbish(), Kind::Malformed},
                 {"no gzip", PeerAnswer::Status(200, "plain text", {{"Content-Encoding", "gzip"}}), Kind::Malformed},
                 {"gzip bomb", PeerAnswer::GzipBomb(), Kind::TooLarge},
                 {"endless head", {endlessHead, PeerAnswer::Then::Hangs}, Kind::TooLarge},
                 {"circle", PeerAnswer::Redirect(302, "/"), Kind::Malformed}};
    for (const auto& [what, answer, kind] : cases) {
        peer.On("/", answer);
        // Only the cases that should time out get a short limit. The others get 50 seconds, so a
        // slow machine can't turn their failure into a timeout. The dripping peer shows that
        // arriving bytes do not extend the time.
        EXPECT_EQ(FailureOf({.timeout = kind == Kind::Timeout ? 50ms : 50'000ms}), kind) << what;
    }
    const RefusingPeer refusing;
    EXPECT_EQ(FailureOf({.url = refusing.Url()}), Kind::Connect);
}

TEST_F(Stack, SpeaksOnlyHttpsBeyondThisMachine) {
    // The last two contain the loopback address, once as the beginning of a longer host name and
    // once as the user name before the "@". A check of the text's beginning would let both
    // through.
    for (const char* url : {"file:///etc/passwd", "ftp://127.0.0.1/", "http://example.invalid/",
                            "http://127.0.0.1.example.invalid/", "http://127.0.0.1@example.invalid/"}) {
        EXPECT_EQ(FailureOf({.url = url}), Kind::BadAddress) << url;
    }
    peer.On("/out", PeerAnswer::Redirect(302, "http://example.invalid/"));
    peer.On("/file", PeerAnswer::Redirect(302, "file:///etc/passwd"));
    EXPECT_EQ(FailureOf({.url = "/out"}), Kind::BadAddress);
    // A redirect to another kind of address is not followed; the caller gets the 302 itself. The
    // one to plain HTTP elsewhere is an error instead.
    EXPECT_EQ(Send({.url = "/file"}).Unwrap().status, 302);
}

TEST_F(Stack, TheIdentityGoesOnlyToTheBaseOrigin) {
    ScriptedPeer foreign;
    client.DefaultRequestHeaders().Set("Authorization", "Bearer secret");
    // A line break in the value would start a header of its own, so the whole header is left out
    // and not just its tail.
    client.DefaultRequestHeaders().Set("x-unique-id", "device\r\nx-smuggled: 1");
    peer.On("/here", PeerAnswer::Redirect(302, "away"));
    peer.On("/away", PeerAnswer::Redirect(303, foreign.Url("/page")));
    peer.On("/again", PeerAnswer::Redirect(307, foreign.Url("/page")));
    foreign.On("/page", PeerAnswer::Ok("foreign"));

    EXPECT_EQ(Send({.url = foreign.Url("/page")}).Unwrap().body, "foreign");
    // After the 302 the POST becomes a GET without a body, and the step to the foreign origin also
    // drops the cookie that the caller had set.
    EXPECT_EQ(Send({HttpMethod::Post, "/here", {{"Cookie", "session"}}, "password"}).Unwrap().body, "foreign");
    // A 307 asks for the same method and body again. That would hand the password to the foreign
    // server, so the redirect is returned and not followed.
    EXPECT_EQ(Send({HttpMethod::Post, "/again", {}, "password"}).Unwrap().status, 307);

    // These are /here, /away and /again. The foreign peer was reached twice: directly and through
    // the 303.
    ASSERT_EQ(peer.Requests().size(), 3u);
    for (const PeerRequest& request : peer.Requests()) {
        EXPECT_EQ(request.headers.First("Authorization"), "Bearer secret");
        EXPECT_FALSE(request.headers.First("x-unique-id") || request.headers.First("x-smuggled"));
    }
    ASSERT_EQ(foreign.Requests().size(), 2u);
    for (const PeerRequest& request : foreign.Requests()) {
        EXPECT_EQ(request.method + request.body, "GET");
        EXPECT_FALSE(request.headers.First("Authorization") || request.headers.First("Cookie"));
    }
}

TEST_F(Stack, WhatChangesSomethingHasItsOwnConnectionAndIsNeverSentTwice) {
    peer.On("/read", PeerAnswer::Ok());
    peer.On("/pay", PeerAnswer::Closing());
    Send({.url = "/read"});
    EXPECT_EQ(FailureOf({HttpMethod::Post, "/pay"}), Kind::Receive);
    // Marked as only reading, this POST may share the idle connection of the first request, unlike
    // the payment.
    Send({.method = HttpMethod::Post, .url = "/read", .readsOnly = true});

    // A strict check does not reuse a connection that a weaker check has accepted.
    app.Need<HttpStack>().SetPins(std::make_shared<CertificatePins>());
    Send({.url = "/read"});

    std::vector<int> connections;
    for (const PeerRequest& request : peer.Requests()) connections.push_back(request.connection);
    // The first read opens 0, the payment gets its own 1, the reading POST reuses 0, and the new
    // pins force 2. Four entries also show that the payment was not repeated after its connection
    // closed.
    EXPECT_THAT(connections, testing::ElementsAre(0, 1, 0, 2));
    EXPECT_EQ(peer.Requests().at(1).headers.First("Connection"), "close");
}

TEST_F(Stack, OneThatHangsHoldsUpNoOtherAndCanBeCancelled) {
    peer.On("/hang", PeerAnswer::Hanging());
    std::stop_source stop;
    const Task<HttpOutcome> hanging = client.Send({.url = "/hang"}, stop.get_token());
    // Waits until the request has reached the peer, so that what is cancelled below is really
    // under way.
    app.RunUntil([&] { return !peer.Requests().empty(); });
    EXPECT_EQ(Send({.url = "/other"}).Unwrap().status, 404);
    EXPECT_FALSE(hanging.Done());

    stop.request_stop();
    EXPECT_EQ(app.Await(hanging).Error().kind, Kind::Cancelled);
    EXPECT_EQ(app.Await(client.Send({.url = "/late"}, stop.get_token())).Error().kind, Kind::Cancelled);
    // The request made with a token that was already stopped never reached the peer.
    EXPECT_EQ(peer.Requests().size(), 2u);
}

// After a change of the device's network, all idle connections are dead.
TEST_F(Stack, LeavesAConnectionThatWasIdleForLong) {
    EXPECT_EQ(FailureOf({}), std::nullopt);
    EXPECT_EQ(FailureOf({}), std::nullopt);
    // The second request followed at once and shared connection 0. After this pause the third must
    // open a new one, as a dead connection would cost it a failure or a long wait.
    std::this_thread::sleep_for(3100ms);
    EXPECT_EQ(FailureOf({}), std::nullopt);
    const std::vector<PeerRequest> requests = peer.Requests();
    EXPECT_EQ(requests.at(1).connection, 0);
    EXPECT_EQ(requests.at(2).connection, 1);
}

TEST_F(Stack, TakesItsProxyFromTheAppAndNeverFromTheEnvironment) {
    ScriptedPeer proxy;
    // Many HTTP libraries read this variable on their own. The stack must not, or the machine's
    // settings would decide where requests go.
    setenv("http_proxy", proxy.Url().c_str(), true);
    Send({.url = "/direct"});
    unsetenv("http_proxy");
    app.Need<HttpStack>().GlobalProxy = proxy.Url();
    Send({.url = "/relayed"});
    EXPECT_EQ(peer.Requests().size(), 1u);
    ASSERT_EQ(proxy.Requests().size(), 1u);
    // A proxy is asked for the full address, where a server gets only the path.
    EXPECT_EQ(proxy.Requests()[0].target, peer.Url("/relayed"));
}

// The coroutine keeps its own copy of the pointer while it waits, so the number of owners tells
// whether it still exists.
Task<> NoteAnswer(Task<HttpOutcome> sent, std::shared_ptr<bool> answered) {
    co_await sent;
    *answered = true;
}

// The requests time out only after a day. The app must not wait for that.
TEST(HttpStack, TheAppEndsWhileAServerNeverAnswers) {
    ScriptedPeer peer;
    peer.On("/", PeerAnswer::Hanging());
    const auto answered = std::make_shared<bool>();
    {
        OnlineApp app;
        const HttpRequest request{.url = peer.Url("/"), .timeout = 24h};
        NoteAnswer(app.Get<HttpStack>().Send(request), answered);
        app.RunUntil([&] { return !peer.Requests().empty(); });
        // The first request is known to be at the peer, while this one has only just been handed
        // over. The app therefore ends with requests at two different stages.
        NoteAnswer(app.Get<HttpStack>().Send(request), answered);
    }
    EXPECT_FALSE(*answered);
    // Only the test's own pointer is left, so both waiting coroutines were destroyed along with
    // the app, without being resumed.
    EXPECT_EQ(answered.use_count(), 1) << "a coroutine that waited was not destroyed";
}

}  // namespace http_stack_test
