/*
 * Checks that log listeners hear lines beside a tap, and that an earlier one can end first.
 */
#include <gmock/gmock.h>

#include <optional>

#include "engine/base/log.h"

namespace log_listener_test {

using testing::ElementsAre;

TEST(LogListener, HearsWithoutTakingAndEndsInAnyOrder) {
    std::vector<std::string> tapped, heard;
    const LogTap tap([&](LogLevel, std::string_view line) { tapped.emplace_back(line); });
    // Its echo reaches the tap ahead of "one", but neither the other listener nor the talker
    // itself.
    std::optional<LogListener> talker(std::in_place, [](LogLevel, std::string_view) { LogInfo("echo"); });
    const LogListener listener([&](LogLevel, std::string_view line) { heard.emplace_back(line); });
    LogInfo("one");
    talker.reset();
    // A trace line reaches the tap but not the listener.
    LogTrace("two");
    LogWarning("three");
    EXPECT_THAT(heard, ElementsAre("one", "three"));
    EXPECT_THAT(tapped, ElementsAre("echo", "one", "two", "three"));
}

}  // namespace log_listener_test
