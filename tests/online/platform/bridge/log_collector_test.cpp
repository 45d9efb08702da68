/*
 * Checks how log lines are gathered, grouped by session and posted to a log server. Lines come
 * from a scripted device reader or, where that is not available, from the game's own log. A
 * ScriptedPeer plays the server, and Posts turns its requests into short texts that can be
 * compared. Time moves only by hand, which makes the flush interval and the waits between attempts
 * exact.
 */
#include "online/platform/bridge/log_collector.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/text/bytes.h"
#include "online/online_app.h"
#include "online/scripted_bridge.h"
#include "online/scripted_peer.h"
#include "support/expected_log.h"

namespace log_collector_test {

using testing::ElementsAre;
using testing::MatchesRegex;

class LogUpload : public testing::Test {
protected:
    LogUpload() {
        app.Lend<WallClock>(clock);
        app.Make<NativeBridge>(app, phone);
        phone->answers[NativeObject::Constructor] = phone->Named("reader");
        phone->answers["canReadFromLogcat"] = true;
        // The empty path answers for the endpoints of all tests here, and err 0 means that the log
        // was accepted.
        peer.On("", PeerAnswer::Ok(R"({"err":0})"));
    }

    LogCollector& Collector() { return app.Get<LogCollector>(); }
    // The listener is what the collector passed to the reader's Start, so Start has to come first.
    // The line arrives on another thread, as from a device, and join keeps the lines in order.
    void DeviceLogs(const std::string& line) {
        const auto listener = NativeCast<NativeHandle>(phone->arguments["Start"].at(0));
        std::thread([&] { listener->Call("OnLogReceived", line); }).join();
    }
    void Finish(double secondsAFrame = 0) {
        // The comma moves the clock in each frame before the check. With the default of 0 no wait
        // can run out, so tests with retries pass a step.
        app.RunUntil([&] { return app.time.Advance(secondsAFrame), !Collector().IsFlushing(); });
    }
    std::vector<std::string> Posts() const {
        std::vector<std::string> posts;
        for (const PeerRequest& post : peer.Requests()) {
            const bool packed = post.headers.First("Content-Encoding") == "gzip";
            posts.push_back(fmt::format("{} {} {} {}", post.target, *post.headers.First("SESSION-ID"),
                                        *post.headers.First("LOG-ID"),
                                        packed ? "gzip " + Miscs::Gunzip(post.body) : post.body));
        }
        return posts;
    }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
    ManualWallClock clock;
    ScriptedPeer peer;
    OnlineApp app;
};

TEST_F(LogUpload, LinesGoToTheSessionInWhichTheyWereLogged) {
    // The packing limit lies between these two: 499 characters go out as plain text, 500 as gzip.
    const std::string small(499, 's'), large(500, 'l');
    Collector().Start(peer.Url("/a"), "A");
    DeviceLogs(small);
    Collector().Flush();
    DeviceLogs(large);  // The first upload has not ended yet.
    Collector().Start(peer.Url("/b"), "B");
    DeviceLogs("1");
    DeviceLogs("2");
    Collector().Stop();
    // Comes after Stop and is dropped, as the second flush shows by adding no fourth post. The log
    // ids count on across sessions, so B's post has number 3.
    DeviceLogs("too late");
    Finish();
    Collector().Flush();
    Finish();
    EXPECT_THAT(Posts(), ElementsAre("/a A 1 " + small, "/a A 2 gzip " + large, "/b B 3 1\n2"));
}

TEST_F(LogUpload, TheConsoleIsSentAfter500LinesOrAMinute) {
    phone->answers["canReadFromLogcat"] = false;
    Collector().Start(peer.Url("/"), "S");
    LogWarning("first");
    // The age is noticed when the next line arrives, and that line still goes into the same post.
    clock.Advance(std::chrono::seconds(61));
    Collector().Label("second");
    Finish();
    EXPECT_THAT(Posts(), ElementsAre(MatchesRegex("/ S 1 .[0-9]+. 2023-11-14T22:13:20 W first\n"
                                                  ".[0-9]+. 2023-11-14T22:14:21 L second")));
    // Exactly 500 lines do not start an upload; the next one does.
    for (int line = 0; line < 500; ++line) Collector().Label("x");
    EXPECT_FALSE(Collector().IsFlushing());
    LogInfo("one more");
    EXPECT_TRUE(Collector().IsFlushing());
}

TEST_F(LogUpload, OnlyWhatMayPassIsTriedAgain) {
    const ExpectedLog refused("failed post to log server, err 3: full"), rubbish("is no JSON"), lost("log Lost");
    // An error code or a 500 status is the server's verdict and final after one attempt. An answer
    // that is no usable reply, or a closed connection, is tried three times.
    const std::pair<PeerAnswer, size_t> cases[] = {{PeerAnswer::Ok(R"({"err":3,"msg":"full"})"), 1},
                                                   {PeerAnswer::Status(500), 1},
                                                   {PeerAnswer::Ok("null"), 3},
                                                   {PeerAnswer::Ok("<html>"), 3},
                                                   {PeerAnswer::Closing(), 3}};
    Collector().Start(peer.Url("/"), "S");
    for (const auto& [answer, attempts] : cases) {
        const size_t before = peer.Requests().size();
        peer.On("", answer);
        DeviceLogs("line");
        Collector().Flush();
        Finish(1);
        EXPECT_EQ(peer.Requests().size() - before, attempts) << answer.bytes;
    }
    // One line for each case that used up its three attempts; a refusal is logged differently.
    EXPECT_EQ(lost.Lines().size(), 3);
}

TEST_F(LogUpload, EachFailureIsFollowedByALongerWait) {
    const ExpectedLog failure("The log cannot be posted"), lost("Failed to upload log 1 to /, log Lost");
    Collector().Label("before there is an endpoint");
    Collector().Flush();
    size_t failures = 0;
    // The waits are 3, 4 and 5 times 0.113. Just before each ends nothing new may be logged, and
    // the last 0.002 step carries the clock past it. The third wait ends in giving up, not in
    // another attempt.
    for (const double wait : {0.339, 0.452, 0.565}) {
        app.RunUntil([&] { return failure.Lines().size() > failures; });
        ++failures;
        app.time.Advance(wait - 0.001);
        for (int frame = 0; frame < 3; ++frame) app.Need<MainThread>().RunQueued();
        EXPECT_EQ(failure.Lines().size() + lost.Lines().size(), failures);
        app.time.Advance(0.002);
    }
    Finish();
}

}  // namespace log_collector_test
