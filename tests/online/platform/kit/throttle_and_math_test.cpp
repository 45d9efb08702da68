#include <gmock/gmock.h>

#include "engine/time/wall_clock.h"
#include "online/online_app.h"
#include "online/platform/kit/kit_math.h"
#include "online/platform/kit/throttle_utils.h"

namespace throttle_and_math_test {

namespace Math = CoreKit::MathUtil;

// Makes a call at each of these milliseconds. "y" is a call that may run, "-" a refused one.
std::string Verdicts(std::initializer_list<int> times) {
    OnlineApp app;
    auto& throttle = app.Get<ThrottleUtils>();
    throttle.AddThrottleMethod(
        {.Tag = "Pay", .DetectTimes = 1000, .LimitCounts = 3, .BaseLockTime = 3000, .DeltaTimes = 3000});
    std::string verdicts;
    for (const int time : times) {
        app.time.Advance((time + 0.5) / 1000 - app.time.Seconds());
        verdicts += throttle.CanExecute("Pay") ? 'y' : '-';
    }
    return verdicts;
}

TEST(Throttle, LocksLongerEachTime) {
    EXPECT_EQ(Verdicts({0, 100, 200, 300, 6299, 6300, 6301, 6302, 6303, 15302, 15303}), "yyy--yyy--y");
}

TEST(Throttle, RenewsAWindowThatBeganAtZero) {
    EXPECT_EQ(Verdicts({0, 1, 2, 1001}), "yyyy");
    EXPECT_EQ(Verdicts({0, 1, 2, 1000}), "yyy-");
}

TEST(KitMath, CutsBitsFromEitherEnd) {
    EXPECT_EQ(Math::getIntegerSomeBit_FromLow(0xABCD, 4, 12), 0xBC);
    EXPECT_EQ(Math::getIntegerSomeBit(0xABCD, 16, 24), 0xAB);
    EXPECT_EQ(Math::getIntegerSomeBit(0xFEDCBA98, 0, 32), 0xFEDCBA98);
    EXPECT_EQ(Math::getUint64SomeBit(0x0123456789ABCDEF, 4, 20), 0x1234);
    EXPECT_EQ(Math::getIntegerSomeBit64_FromLow(0x8123456789ABCDEF, 56, 64), 0x81);
}

TEST(KitMath, TimesHoldTheZonesOffset) {
    const ManualWallClock clock(*DateTimeOffset::Parse("1970-01-01T08:00:00.0005+08:00"));
    EXPECT_EQ(Math::GetTimeNow(clock), 28'800'001);
    EXPECT_EQ(Math::NowMillisecond(clock), 62'135'596'800'000 + 28'800'000);
}

TEST(KitMath, ShapesEndAtTheirEdges) {
    const auto inTriangle = [](Vector2 point) { return Math::IsPointInTriangle(point, {0, 0}, {1, 0}, {0, 1}); };
    EXPECT_TRUE(inTriangle({0.2f, 0.2f}) && inTriangle({0.5f, 0.5f}));
    EXPECT_FALSE(inTriangle({5, -4}) || inTriangle({1, 1}));

    const auto atBox = [](Vector2 centre) {
        return Math::IsCircleIntersectRectangle(centre, 1, {0, 0}, {4, 0}, {0, 2});
    };
    EXPECT_TRUE(atBox({5, 0}) && atBox({0, -3}) && atBox({4.5f, 2.5f}));
    EXPECT_FALSE(atBox({0, 3.1f}) || atBox({4.9f, 2.9f}));

    EXPECT_TRUE(Math::IsCircleIntersectLineSeg({3, 0}, 1, {0, 0}, {2, 0}));
    EXPECT_FALSE(Math::IsCircleIntersectLineSeg({3.1f, 0}, 1, {0, 0}, {2, 0}));

    const auto atFan = [](Vector2 centre) {
        return Math::IsCircleIntersectFan(centre, 0.5f, {0, 0}, {10, 0}, 1.5708f);
    };
    EXPECT_TRUE(atFan({5, 0}) && atFan({10.4f, 0}) && atFan({3, 3.5f}));
    EXPECT_FALSE(atFan({-5, 0}) || atFan({11, 0}) || atFan({3, -5}));
}

}  // namespace throttle_and_math_test
