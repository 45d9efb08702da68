#include "online/platform/http/safe_dns_resolver.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <atomic>
#include <future>
#include <memory>
#include <stdexcept>
#include <string>

#include "online/online_app.h"
#include "online/platform/http/http_stack.h"
#include "online/tls_peer.h"
#include "support/expected_log.h"

namespace safe_dns_resolver_test {

using testing::ElementsAre;
using testing::IsEmpty;

int Level26() { return 26; }

TEST(SafeDNSResolver, GivesAddressesOrNone) {
    OnlineApp app;
    SafeDNSResolver& resolver = app.Get<HttpStack>().Resolver();
    EXPECT_THAT(app.Await(resolver.Resolve("host")), IsEmpty());
    resolver.SetPort({[] { return 25; }});
    EXPECT_FALSE(resolver.IsOSSupported());

    resolver.SetPort({Level26, [](const std::string& host) {
                          return host == "fails" ? throw std::runtime_error("no such class") : host;
                      }});
    EXPECT_TRUE(resolver.IsOSSupported());
    const ExpectedLog failure("no such class");
    EXPECT_THAT(app.Await(resolver.Resolve("fails")), IsEmpty());
    EXPECT_THAT(app.Await(resolver.Resolve("1.1.1.1;;2.2.2.2;")), ElementsAre("1.1.1.1", "2.2.2.2"));
    EXPECT_THAT(app.Await(resolver.Resolve("1.1.1.1;evil.test")), IsEmpty());
}

TEST(SafeDNSResolver, LeadsToTheAddressWhileTheNameIsStillChecked) {
    const TestCertificate root("root", nullptr, {.signsOthers = true});
    const TlsPeer peer({TestCertificate("api.maker.invalid", &root, {}), root});
    OnlineApp app;
    HttpStack& stack = app.Get<HttpStack>();
    stack.SetPins(std::make_shared<CertificatePins>(CertificatePins{{"maker.invalid"}, {root.Thumbprint()}}));
    stack.Resolver().SetPort({Level26, [](const std::string&) { return "127.0.0.1"; }});
    const auto fetch = [&](const char* host) {
        return app.Await(stack.Send({.url = fmt::format("https://{}:{}/", host, peer.Port())}, {.useSafeDNS = true}));
    };
    EXPECT_EQ(fetch("api.maker.invalid").Unwrap().status, 200);
    EXPECT_EQ(fetch("www.maker.invalid").Error().kind, HttpFailure::Kind::Untrusted);
}

TEST(NoMainThreadRunner, RunsJobsInTheirOrderOnceItIsStarted) {
    OnlineApp app;
    NoMainThreadRunner runner(app.Need<MainThread>());
    int count = 0;
    const Task<int> first = runner.RunAsync([&] { return ++count; });
    const Task<int> failing = runner.RunAsync([]() -> int { throw std::out_of_range("job"); });
    const Task<int> second = runner.RunAsync([&] { return ++count; });
    runner.Init();
    EXPECT_EQ(app.Await(second), 2);
    EXPECT_EQ(first.Answer(), 1);
    EXPECT_THROW(failing.Answer(), std::out_of_range);

    runner.Stop();
    runner.Init();
    runner.RunAsync([&] { return ++count; });
    runner.Dispose();
    EXPECT_EQ(count, 2);
}

TEST(NoMainThreadRunner, TheAppEndsWhileAJobBlocks) {
    std::promise<void> release;
    const auto stage = std::make_shared<std::atomic<int>>();
    {
        OnlineApp app;
        auto& runner = app.Make<NoMainThreadRunner>(app.Need<MainThread>());
        runner.Init();
        runner.RunAsync([stage, released = release.get_future().share()] {
            ++*stage;
            released.wait();
            return ++*stage;
        });
        app.RunUntil([&] { return *stage == 1; });
    }
    EXPECT_EQ(*stage, 1);
    release.set_value();
    OnlineApp().RunUntil([&] { return stage.use_count() == 1; });
}

}  // namespace safe_dns_resolver_test
