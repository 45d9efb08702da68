#include "server/http/http_listener.h"

#include <deque>
#include <future>
#include <thread>

#include "engine/files/folder_lock.h"
#include "engine/text/bytes.h"
#include "server/server_fixture.h"
#include "support/shell.h"

namespace http_listener_test {

using testing::HasSubstr;
using testing::Not;

using ServerHttp = ServerFixture;

std::string OutputOf(const std::string& command) { return RunShell(command + " 2>&1").output; }

const std::string Curl = "curl --silent --show-error --noproxy '*' ";

TEST_F(ServerHttp, TakesALongQueryAndBoundsEverySize) {
    std::string target = "/Time/UtcNow?record=";
    target.resize(HttpListener::LongestTarget, 'x');
    EXPECT_EQ(client.Get(target).status, 200);
    EXPECT_EQ(client.Get(target + 'x').status, 414);

    EXPECT_EQ(client.Request("POST", "/logs", std::string(HttpListener::LargestBody, 'x')).status, 200);
    RawConnection boaster(server.Port());
    boaster.Send("POST /logs HTTP/1.1\r\nHost: a\r\nContent-Length: 1048577\r\n\r\n");
    EXPECT_EQ(RawAnswer(boaster.ReceiveAll()).status, 413);

    RawConnection endless(server.Port());
    endless.Send("POST /logs HTTP/1.1\r\nHost: a\r\nTransfer-Encoding: chunked\r\n\r\n200000\r\n" +
                 std::string(2 << 20, 'x'));
    EXPECT_EQ(endless.ReceiveAll(), "");

    client.headers = "Content-Encoding: gzip\r\n";
    EXPECT_EQ(client.Request("POST", "/logs", Miscs::Gzip("a line")).status, 200);
    EXPECT_EQ(client.Request("POST", "/logs", Miscs::Gzip(std::string(2 << 20, 'x'))).status, 400);
}

TEST_F(ServerHttp, UnfinishedBodiesTakeOnlySoMuchMemory) {
    constexpr size_t Fitting = HttpListener::BodiesOfACaller / HttpListener::LargestBody;
    const std::string large(HttpListener::LargestBody, 'x');
    const std::string beginning = fmt::format(
        "POST /logs HTTP/1.1\r\nHost: a\r\nExpect: 100-continue\r\nContent-Length: {}\r\n\r\n", large.size());
    std::deque<RawConnection> unfinished;
    const auto beginAllThatFit = [&](uint32_t host) {
        for (size_t i = 0; i < Fitting; ++i) {
            unfinished.emplace_back(server.Port(), host).Send(beginning);
            unfinished.back().Receive();  // The server has decided whether it takes the body.
        }
    };
    beginAllThatFit(INADDR_LOOPBACK);
    const auto comesToBeRefused = [&](bool refused, uint32_t host = INADDR_LOOPBACK) {
        for (int i = 0; i < 3000; ++i) {  // The server notices closed connections a little later.
            RawConnection another(server.Port(), host);
            another.Send(beginning);
            another.EndSending();
            if ((RawAnswer(another.ReceiveAll()).status == 429) == refused) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return false;
    };
    EXPECT_TRUE(comesToBeRefused(true));
    EXPECT_EQ(client.Post("/logs", large.substr(0, HttpListener::UsualBody)).status, 200);
    EXPECT_EQ(NewStranger().Post("/logs", large).status, 200);
    unfinished.pop_back();
    EXPECT_TRUE(comesToBeRefused(false));

    for (uint32_t stranger = 1; stranger <= HttpListener::BodiesOfAll / HttpListener::BodiesOfACaller; ++stranger)
        beginAllThatFit(INADDR_LOOPBACK + stranger);
    EXPECT_TRUE(comesToBeRefused(true, INADDR_LOOPBACK + 100));
}

TEST_F(ServerHttp, SilentConnectionsMakeRoomForThoseThatSpeak) {
    std::deque<RawConnection> silent;
    for (size_t i = 0; i < ServerSettings().mostConnections + 50; ++i) {
        silent.emplace_back(server.Port()).Send(i % 2 ? "" : "GET /Time/Utc");
        if (i % 10 == 0) {
            ASSERT_EQ(client.Get("/Time/UtcNow").status, 200) << i;
        }
    }
    silent.front().Send("Now HTTP/1.0\r\n\r\n");
    EXPECT_EQ(silent.front().ReceiveAll(), "");
    silent.back().Send("GET /Time/UtcNow HTTP/1.0\r\n\r\n");
    EXPECT_EQ(RawAnswer(silent.back().ReceiveAll()).status, 200);
    server.Stop();  // Returns without waiting for the silent connections.
}

TEST_F(ServerHttp, AnAddressThatFloodsItHasItsOwnConnectionsClosed) {
    RawConnection quiet(server.Port(), INADDR_LOOPBACK + 1);
    std::deque<RawConnection> silent;
    while (silent.size() < ServerSettings().mostConnections + 50) silent.emplace_back(server.Port());
    ASSERT_EQ(client.Get("/Time/UtcNow").status, 200);
    quiet.Send("GET /Time/UtcNow HTTP/1.0\r\n\r\n");
    EXPECT_EQ(RawAnswer(quiet.ReceiveAll()).status, 200);
}

TEST_F(ServerHttp, AFloodFromManyAddressesClosesNoHouseholdsConnections) {
    const size_t most = ServerSettings().mostConnections;
    std::deque<RawConnection> silent, household;
    const auto flood = [&](size_t connections) {
        for (; connections > 0; --connections)
            silent.emplace_back(server.Port(), INADDR_LOOPBACK + 2 + uint32_t(silent.size()));
    };
    flood(most / 2);
    while (household.size() < 3) household.emplace_back(server.Port(), INADDR_LOOPBACK + 1);
    flood(most / 2 + 50);
    ASSERT_EQ(client.Get("/Time/UtcNow").status, 200);
    for (RawConnection& connection : household) {
        connection.Send("GET /Time/UtcNow HTTP/1.0\r\n\r\n");
        EXPECT_EQ(RawAnswer(connection.ReceiveAll()).status, 200);
    }
}

// Slow calls keep their threads busy, even after their connections are closed.
TEST(ServerThreads, SlowCallsFromAFewAddressesLeaveSomeForOthers) {
    constexpr size_t Most = 40;
    ListeningSocket socket("127.0.0.1", 0);
    const int port = socket.Port();
    std::promise<void> end;
    const std::shared_future<void> ended = end.get_future().share();
    HttpListener listener(socket, {}, Most, [&](const IncomingRequest& request) {
        if (request.path == "/slow") ended.wait();
        return HttpAnswer::Text(request.path);
    });
    std::deque<RawConnection> slow;
    while (slow.size() < 3 * Most)
        slow.emplace_back(port, INADDR_LOOPBACK + 1 + uint32_t(slow.size() % 3)).Send("GET /slow HTTP/1.0\r\n\r\n");
    const RawClient other{.port = port, .host = INADDR_LOOPBACK + 9};
    const auto ask = [&] {
        for (int tries = 0; tries < 3000; ++tries) {
            if (const int status = other.Get("/quick").status) return status;
            std::this_thread::sleep_for(std::chrono::milliseconds(20));  // The flood may still hold all connections.
        }
        return 0;
    };
    auto quick = std::async(std::launch::async, ask);
    EXPECT_EQ(quick.wait_for(std::chrono::minutes(1)), std::future_status::ready);
    end.set_value();
    EXPECT_EQ(quick.get(), 200);
}

TEST_F(ServerHttp, AnAddressThatConnectsTooFastIsRefused) {
    const RawClient hasty = NewStranger();
    int answered = 0;
    for (; answered < 100 && hasty.Get("/Time/UtcNow").status == 200; ++answered) {
        for (int64_t i = 0; i < HttpListener::ConnectionsAtOnce / 20; ++i)
            RawConnection(server.Port(), INADDR_LOOPBACK + 1).EndSending();
    }
    EXPECT_GE(answered, 10);
    EXPECT_LT(answered, 100);
    EXPECT_EQ(NewStranger(2).Get("/Time/UtcNow").status, 200);
}

// Without this limit, one address could fill the server's memory with answers that it never reads.
TEST_F(ServerHttp, AnAddressKeepsATenthOfAllConnections) {
    std::deque<RawConnection> own;
    while (own.size() <= ServerSettings().mostConnections / 10) own.emplace_back(server.Port(), INADDR_LOOPBACK + 1);
    EXPECT_EQ(own.front().ReceiveAll(), "");
    own[1].Send("GET /Time/UtcNow HTTP/1.0\r\n\r\n");
    EXPECT_EQ(RawAnswer(own[1].ReceiveAll()).status, 200);
}

// If requests were refused instead, one flooder could cut off everybody behind his address.
TEST_F(ServerHttp, AnAddressThatAsksTooFastWaitsForItsAnswers) {
    constexpr int64_t TooMany = 200, Asked = HttpListener::RequestsAtOnce + TooMany;
    const auto countAnswers = [&](uint32_t host) {
        RawConnection connection(server.Port(), host);
        std::string requests;
        for (int64_t i = 1; i < Asked; ++i) requests += "GET /timestamp HTTP/1.1\r\nHost: a\r\n\r\n";
        connection.Send(requests + "GET /timestamp HTTP/1.0\r\n\r\n");
        const std::string answers = connection.ReceiveAll();
        int64_t count = 0;
        for (size_t at = 0; (at = answers.find(" 200 OK", at)) != answers.npos; ++at) ++count;
        return count;
    };
    const SteadyTime time;
    const double start = time.Seconds();
    EXPECT_EQ(countAnswers(INADDR_LOOPBACK + 1), Asked);
    constexpr int64_t Waited = TooMany - 2 * HttpListener::UsualRequestsAtOnce;
    EXPECT_GE(time.Seconds() - start, 0.001 * Waited * HttpListener::MillisecondsForAnotherRequest);
    EXPECT_EQ(countAnswers(INADDR_LOOPBACK), Asked) << "the server's own machine";
}

TEST_F(ServerHttp, NeitherItsFolderNorItsPortIsShared) {
    const TemporaryFolder other;
    const std::filesystem::path content = SourceFolder() / "content/server";
    EXPECT_THROW(Server({.data = server.Folder(), .content = content}), FolderInUse);
    EXPECT_THROW(Server({.data = other / "data", .content = content, .port = server.Port()}), std::runtime_error);
}

TEST_F(ServerHttp, CurlSignsInAndReadsItsMail) {
    const std::string login = R"({"loginType":"Guest","credential":"{}"})";
    UserAuthService::LoginReply reply;
    ReadJson(
        OutputOf(fmt::format("printf %s '{}' | gzip | {} -H 'Content-Encoding: gzip' -H 'Transfer-Encoding: chunked' "
                             "--data-binary @- {}/UserAuth/Login",
                             login, Curl, server.Url())),
        reply, WireJson);
    EXPECT_THAT(OutputOf(fmt::format("{} --oauth2-bearer '{}' -X POST {}/Mail/GetMails", Curl, *reply.Session->Token,
                                     server.Url())),
                HasSubstr(R"("attachments":[{"id":"0")"));
}

TEST(ServerTls, BeyondLoopbackItSpeaksOnlyTlsUnderARootThatStays) {
    TestServer server("0.0.0.0", "play.example.org");
    const std::string pin = server.Pin(), root = Quoted(server.Folder() / "root.pem");
    const int port = server.Port();
    EXPECT_EQ(server.Url(), fmt::format("https://play.example.org:{}", port));
    server.Stop();
    server.Start();
    EXPECT_EQ(server.Pin(), pin);
    EXPECT_THAT(OutputOf("openssl x509 -noout -fingerprint -sha1 -in " + root + " | tr -d :"), HasSubstr("=" + pin));

    const auto ask = [&](const std::string& host) {
        return OutputOf(
            fmt::format("{} --cacert {} --connect-to ::127.0.0.1: https://{}:{}/addr", Curl, root, host, port));
    };
    for (const std::string host : {"play.example.org", "localhost", "127.0.0.1", "ardentide.internal"})
        EXPECT_EQ(ask(host), fmt::format("{}:{}", host, uint16_t(port - 10000)));
    EXPECT_THAT(ask("other.example.org"), HasSubstr("curl: (60)"));
    for (const int64_t clock : {int64_t(1), int64_t(250'000'000'000)}) {  // The years 1970 and 9892.
        EXPECT_THAT(OutputOf(fmt::format(
                        "openssl s_client -nameopt RFC2253 -CAfile {} -attime {} -connect 127.0.0.1:{} </dev/null",
                        root, clock, port)),
                    AllOf(HasSubstr(" 1 s:CN=Ardentide server root"), HasSubstr("Verify return code: 0 (ok)")));
    }
    EXPECT_THAT(OutputOf(fmt::format("{} http://127.0.0.1:{}/Time/UtcNow", Curl, port)), Not(HasSubstr("time\"")));
}

}  // namespace http_listener_test
