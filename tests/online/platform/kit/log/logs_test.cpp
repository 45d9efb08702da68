#include <gmock/gmock.h>

#include <thread>

#include "engine/text/base64.h"
#include "online/platform/kit/kit_app.h"
#include "online/platform/kit/log/log_utils.h"
#include "support/expected_log.h"

namespace logs_test {

using testing::ElementsAre;

struct KitLogs : testing::Test, KitMachine {
    static void WaitUntil(const std::function<bool()>& condition) {
        while (!condition()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    KitApp app{*this};
    LogUtils& utils = app.Get<LogUtils>();
};

TEST_F(KitLogs, OneDropsAllAtItsLimitAndTheOtherNothing) {
    const ExpectedLog console("line");
    auto& kit = app.Get<KitLog>();
    auto& services = app.Get<ServicesLog>();
    for (int i = 0; i < 201; ++i) kit.LogError("line"), services.LogError("line");
    EXPECT_EQ(kit.GetAllLog().size(), 201u);
    kit.LogWarning("last line", 7), services.Log("last line", "net");
    EXPECT_THAT(kit.GetAllLog(), ElementsAre("last line"));
    EXPECT_THAT(kit.FindTagLog(7), ElementsAre("last line"));
    EXPECT_THAT(services.FindTagLog("net"), ElementsAre("last line"));
    EXPECT_EQ(services.GetAllLog().size(), 202u);

    const char* stored = R"([{"logType":2,"Tag1":"old","Tag2":3,"data":"read line","UnixTick":5}])";
    kit.ReadLog(stored), services.ReadLog(stored);
    EXPECT_THAT(kit.FindTagLog(-1), ElementsAre("read line"));
    EXPECT_THAT(services.FindTagLog(3), ElementsAre("read line"));
    EXPECT_EQ(console.Lines().size(), 202u);
}

TEST_F(KitLogs, ModulesCanBeSilenced) {
    const ExpectedLog console("hello");
    utils.ShowLog("Web", "hello");
    utils.ShowLog("VantorIAP", "hello");
    utils.SetLogEnbale("Web", false);
    utils.ShowLog("Web", "hello");
    utils.ShowLog("hello");
    EXPECT_THAT(console.Lines(), ElementsAre("[MT] Web hello"));
}

TEST_F(KitLogs, TheCacheRotatesAndAppendsChunks) {
    WriteFile(folder / "kept/mt", "last run");
    utils.StartLogCache(1);
    std::string expected;
    for (const std::string line : {"one", "第二"}) {
        LogInfo("{}", line);
        expected += EncodeBase64(line + "\n\n");
        WaitUntil([&] { return ReadFile(folder / "kept/mt").value_or("").size() >= expected.size(); });
    }
    utils.StopLogCache();
    EXPECT_EQ(ReadFile(folder / "kept/mt"), expected);
    EXPECT_EQ(ReadFile(folder / "kept/mt_last"), "last run");
    utils.ClearLogCache();
    EXPECT_TRUE(is_empty(folder / "kept"));
}

TEST_F(KitLogs, TheCacheStopsCapturingAtItsLimit) {
    const ExpectedLog limit("[MT] Has Cache Limit.hasCacheCount:0log.Length:120MAX_LOG_SIZE:100");
    utils.StartLogCache(1, 100);
    LogInfo("{}", std::string(58, 'x'));
    WaitUntil([&] { return !limit.Lines().empty(); });
    LogInfo("after the limit");
    utils.StopLogCache();
    EXPECT_FALSE(exists(folder / "kept/mt"));

    utils.StartLogCache(1);
    LogInfo("anew");
    WaitUntil([&] { return !ReadFile(folder / "kept/mt").value_or("").empty(); });
    EXPECT_EQ(ReadFile(folder / "kept/mt"), EncodeBase64("anew\n\n"));
}

}  // namespace logs_test
