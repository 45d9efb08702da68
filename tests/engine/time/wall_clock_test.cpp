/*
 * Checks the conversion between local time and Unix seconds, against the device's zone or a manual
 * clock with a fixed offset. The Berlin tests change TZ for the whole process, so the fixture sets
 * it before each test and restores it afterwards.
 */
#include "engine/time/wall_clock.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <ctime>

#include "engine/time/time_util.h"

namespace wall_clock_test {

using namespace std::chrono_literals;

// Sets the process to the time zone of Berlin, by a rule that needs no files.
struct InBerlin : testing::Test {
    void SetUp() override {
        // Copied into a string, since a later setenv may invalidate the pointer.
        if (const char* zone = getenv("TZ")) before = zone;
        setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
        tzset();
    }
    void TearDown() override {
        // A variable that did not exist before is removed again.
        before ? setenv("TZ", before->c_str(), 1) : unsetenv("TZ");
        tzset();
    }

    std::optional<std::string> before;
};

TEST_F(InBerlin, UnixTimeIsTrueInSummerAndWinter) {
    const WallClock clock;
    // Noon in January is 11:00 UTC and in July 10:00. The two March times are 3600 seconds apart,
    // not 7200, because the clocks skip an hour.
    const std::pair<DateTime, int64_t> cases[] = {
        {MakeDateTime(2024, 1, 15, 12), 1'705'316'400},
        {MakeDateTime(2024, 7, 15, 12), 1'721'037'600},
        {MakeDateTime(2024, 3, 31, 1, 30), 1'711'845'000},  // Shortly before summer time begins.
        {MakeDateTime(2024, 3, 31, 3, 30), 1'711'848'600},  // Shortly after summer time has begun.
    };
    for (const auto& [local, seconds] : cases) {
        EXPECT_EQ(TimeUtil::Unix(clock, local), seconds);
        EXPECT_TRUE(TimeUtil::ToDateTime(clock, seconds) == local) << seconds;
    }
    EXPECT_EQ(clock.InZone(DateTimeOffset::FromUnixSeconds(1'721'037'600)).ToString(), "2024-07-15T12:00:00+02:00");
}

TEST_F(InBerlin, TheClockFollowsTheDeviceIntoAnotherZone) {
    const WallClock clock;
    const auto winter = DateTimeOffset::FromUnixSeconds(1'705'316'400);
    EXPECT_EQ(clock.InZone(winter).offset, 1h);
    // POSIX counts westward, so -8 lies eight hours east; no tzset follows, so the same clock has
    // to notice the change itself.
    setenv("TZ", "CST-8", 1);
    EXPECT_EQ(clock.InZone(winter).offset, 8h);
}

TEST(TimeUtil, CutsTowardItsStart) {
    const ManualWallClock beijing(*DateTimeOffset::Parse("2024-01-01T00:00+08:00"));
    // The local time is 1.5 seconds before the epoch; rounding down would give -2.
    EXPECT_EQ(TimeUtil::Unix(beijing, MakeDateTime(1970, 1, 1, 8) - 1500ms), -1);
    EXPECT_EQ(TimeUtil::Subtract2000_01_01Day(MakeDateTime(1999, 12, 31, 12)), 0);
    EXPECT_EQ(TimeUtil::Subtract2000_01_01Day(TimeUtil::Add2000_01_01Day(-1)), -1);
    EXPECT_TRUE(TimeUtil::EndOfDay(MakeDateTime(2024, 2, 28, 5)) + TimeSpan(1) == MakeDateTime(2024, 2, 29));
    EXPECT_TRUE(TimeUtil::AtNight(MakeDateTime(2024, 1, 1, 7, 59, 59)));
    EXPECT_FALSE(TimeUtil::AtNight(MakeDateTime(2024, 1, 1, 21, 59, 59)));
    // Years are rounded: 182 days are just under half of 365, 183 just over.
    EXPECT_EQ(TimeUtil::ToReadableAgeString(24h * 182), "0");
    EXPECT_EQ(TimeUtil::ToReadableAgeString(24h * 183), "1");
    EXPECT_EQ(DateTimeOffset::FromUnixSeconds(INT64_MAX).ToString(), "9999-12-31T23:59:59+00:00");
}

}  // namespace wall_clock_test
