#include "sim/math/fix.h"

#include <gtest/gtest.h>

#include <cmath>

namespace fix_test {

TEST(Fix, ConvertsDoublesToFourDecimals) {
    const struct {
        double value;
        int64_t raw;
    } cases[] = {{0.1, 429496729},    {0.3, 1288490188},     {-0.3, -1288490188},
                 {2.5, 10737418240},  {1.23456, 5302137126}, {0.99995, 4294537799},
                 {-0.5, -2147483648}, {0.00005, 0},          {INFINITY, Fix(INT32_MIN).Raw()}};
    for (const auto& [value, raw] : cases) EXPECT_EQ(Fix(value).Raw(), raw) << value;
    EXPECT_EQ(Fix::Mix(-1, 2500, 10000).Raw(), -5368709120);
    EXPECT_THROW(Fix::Mix(1, -1, 2), std::invalid_argument);
}

TEST(Fix, ConvertsToWholeNumbersAfterTheNudge) {
    const struct {
        int64_t raw;
        int whole;
    } cases[] = {{12884901887, 3}, {4294924346, 1}, {4294924345, 0},        {-2147483648, 0},      {-4294924346, -1},
                 {-4294924345, 0}, {0, 0},          {INT64_MAX, INT32_MAX}, {INT64_MIN, INT32_MIN}};
    for (const auto& [raw, whole] : cases) EXPECT_EQ(int(Fix::FromRaw(raw)), whole) << raw;
}

TEST(Fix, CalculatesTheSameBitsEverywhere) {
    const auto raw = [](int64_t value) { return Fix::FromRaw(value); };
    EXPECT_EQ((Fix(1) / Fix(10)).Raw(), 429494867);
    EXPECT_EQ((Fix(1) / Fix(3)).Raw(), 1431655766);
    EXPECT_EQ(Fix(10) / Fix(4), Fix(2.5));
    EXPECT_EQ(Fix(-7) / Fix(2), Fix(-3.5));
    EXPECT_EQ(Fix(3) / Fix(-1), Fix(-3));
    EXPECT_EQ(Fix(5) / Fix::Zero, Fix::Zero);
    EXPECT_EQ(Fix(5) / Fix::MinValue, Fix::Zero);
    EXPECT_EQ(Fix(5) % Fix::Zero, Fix(5));
    EXPECT_EQ(Fix(-7.5) % Fix(2), Fix(-1.5));
    EXPECT_EQ(Fix::MinValue % raw(-1), Fix::Zero);
    EXPECT_EQ(raw(-1) * raw(1), raw(-1));
    EXPECT_EQ(Fix(65536) * Fix(65536), Fix::Zero);
    EXPECT_EQ(Fix::Half * Fix::Half, Fix(0.25));
    EXPECT_EQ(Fix(0.1), Fix::PointOne);
}

TEST(Fix, TextsHaveAPointAndSixDecimalsAtMost) {
    const struct {
        int64_t raw;
        const char* text;
    } cases[] = {{-5368709120, "-1.25"}, {429496729, "0.1"},      {214748364, "0.05"},       {-8589934592, "-2"},
                 {12884901887, "3"},     {4294924346, "0.99999"}, {INT64_MIN, "-2147483648"}};
    for (const auto& [raw, text] : cases) EXPECT_EQ(Fix::FromRaw(raw).ToString(), text);
    EXPECT_EQ(Fix::Parse("0.15"), Fix(0.15));
    for (const char* text : {"", "a", "1,5", "1.5x", "nan", "3e9"}) EXPECT_EQ(Fix::Parse(text), std::nullopt) << text;
}

}  // namespace fix_test
