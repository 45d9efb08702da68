#include <gmock/gmock.h>

#include "sim/math/bits_utils.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/math/math_util.h"
#include "sim/math/random_helper.h"

namespace random_test {

using testing::ElementsAre;

TEST(RandomHelper, DrawsTheSameEverywhere) {
    using namespace RandomHelper;
    EXPECT_EQ(Next(0), 12345);
    EXPECT_EQ(RandomInt(0, 100, 0), 45);
    EXPECT_EQ(RandomFix01(0), Fix(345) / 1000);
    EXPECT_FLOAT_EQ(RandomFloat(1, 2, 0), 1.345f);
    SeededRandom generator(0);
    EXPECT_EQ(Range(generator, 7, 7), 7);
    EXPECT_EQ(Range(generator, 100, 200), 144);
    EXPECT_EQ(RandomInt(7, 7, 99), 7);
    for (int seed = -1000; seed < 1000; ++seed) {
        const int drawn = RandomInt(-3, 3, seed * 7919);
        ASSERT_TRUE(drawn >= -3 && drawn < 3);
        const Fix jitter = RandomFix(Fix(-0.25), Fix(0.25), seed);
        ASSERT_TRUE(jitter > Fix(-0.2501) && jitter < Fix(0.25));
    }
}

TEST(CollisionDetectHelper, NumbersCells) {
    using CollisionDetectHelper::GetPositionToQuadrantKey;
    EXPECT_EQ(GetPositionToQuadrantKey({Fix(2.5), Fix(7.9)}, 1), 7002);
    EXPECT_EQ(GetPositionToQuadrantKey({Fix(-0.5), 0}, 1), -1);
    EXPECT_EQ(GetPositionToQuadrantKey({-3, Fix(8.9)}, 3), 1999);
    EXPECT_EQ(GetPositionToQuadrantKey({Fix::FromRaw((int64_t(9) << 32) - 1), 9}, 3), 3002);
}

TEST(MathUtil, ChoosesByWeight) {
    using namespace MathUtil;
    const std::vector<std::pair<char, int>> items = {{'a', 0}, {'b', 2}, {'c', 1}};
    const auto weight = [](const auto& item) { return item.second; };
    std::string drawn;
    for (int random = 0; random < 6; ++random) drawn += WeightedRandomSelectOne(items, weight, random)->first;
    EXPECT_EQ(drawn, "bbcbbc");
    EXPECT_EQ(WeightedRandomSelectOne(
                  items, [](const auto&) { return 0; }, 5),
              nullptr);

    int next = 2;
    const auto random = [&] { return next++; };
    EXPECT_THAT(WeightedRandomSelectNoDuplicate(items, 2, weight, random), ElementsAre(items[2], items[1]));
    const std::vector<int> onlyOneWeighs = {1, 0, 0};
    EXPECT_THAT(WeightedRandomSelectNoDuplicate(onlyOneWeighs, 2, std::identity(), random), ElementsAre(1));
    EXPECT_EQ(WeightedRandomSelectNoDuplicate(items, 3, weight, random), items);

    next = 0;
    EXPECT_THAT(WeightedRandomSelectContainsDuplicate(items, 2, weight, random), ElementsAre(items[1], items[1]));
    EXPECT_EQ(WeightedRandomSelectContainsDuplicate(items, 3, weight, random), items);
    EXPECT_EQ(WeightedRandomSelectOneIndex({0, 5, 5}, 10), 1);
    EXPECT_EQ(WeightedRandomSelectOneIndex({0, 5, 5}, 15), 2);
    EXPECT_EQ(WeightedRandomSelectOneIndex({0, 0}, 15), 0);
    // Seed 0 draws 45 (modulo 100), which hits only the second item.
    EXPECT_EQ(WeightedRandomSelectOneFix(std::vector{45, 1, 54}, std::identity(), 0)[0], 1);
}

TEST(MathUtil, WritesCountsAndNumerals) {
    using namespace MathUtil;
    EXPECT_THAT((std::array{ToCountStr(-5, false), ToCountStr(5, false), ToCountStr(5, true),
                            ToCountStr(INT32_MIN, true), ToSignedCountStr(-5), ToSignedCountStr(0)}),
                ElementsAre("5", "+5", "5", "2147483648", "-5", "+0"));
    EXPECT_THAT((std::array{IntToRoman(14), IntToRoman(1994), IntToRoman(3888), IntToRoman(449), IntToRoman(-1)}),
                ElementsAre("XIV", "MCMXCIV", "MMMDCCCLXXXVIII", "CDXLIX", ""));
}

TEST(MathUtil, KeepsToBounds) {
    using namespace MathUtil;
    EXPECT_TRUE(XYInDistance({0, 0}, {2, -2}, 2));
    EXPECT_FALSE(XYInDistance({0, 0}, {3, 0}, 2));
    EXPECT_FALSE(InRange(NAN, 0, 1));
    EXPECT_THAT((std::array{Remap(3, 4, 0, 10, 50), Remap(9, 0, 4, 10, 50), Remap(9, 4, 4, 10, 50)}),
                ElementsAre(20, 50, 10));

    const auto compare = [](int entry, int item) { return item - entry; };
    for (const auto& [item, place] : {std::pair{5, 0}, {10, 0}, {11, 1}, {30, 2}, {31, 3}, {99, 3}}) {
        EXPECT_EQ(BinarySearchBiggerOrEqual({10, 20, 30, 40}, item, compare), place) << item;
    }
    EXPECT_EQ(BinarySearchBiggerOrEqual({}, 1, compare), -1);
}

TEST(BitsUtils, WrapsAnIndexAtTheWidth) {
    using namespace BitsUtils;
    EXPECT_EQ(GetNthBits(2, 33), 1);
    EXPECT_EQ(GetNthBits(int64_t(2), 33), 0);
    EXPECT_EQ(GetNthBits(INT64_MIN, 63), 1);
    EXPECT_EQ(SetNthBits(1, -1, true), INT32_MIN + 1);
    EXPECT_EQ(SetNthBits(int64_t(7), 65, false), 5);
    EXPECT_EQ(NumOfOne(-1), 32);
    EXPECT_TRUE(HaveFlag(6, 3) && !HaveFlag(6, 1));
}

TEST(MathUtil, ReadsConditions) {
    std::vector<int> asked;
    const auto holds = [&](int number) {
        asked.push_back(number);
        return number == 1 || number == 3;
    };
    for (const auto& [condition, result] : std::initializer_list<std::pair<const char*, bool>>{{"1&2|3", true},
                                                                                               {"1&(2|3)", true},
                                                                                               {"2|3&4", false},
                                                                                               {"(1|2)&(3)", true},
                                                                                               {"12", false},
                                                                                               {"", false},
                                                                                               {"1&", false},
                                                                                               {"x", false},
                                                                                               {"((((", false}}) {
        EXPECT_EQ(MathUtil::ParseLogicalExpression(condition, holds), result) << condition;
    }
    asked.clear();
    MathUtil::ParseLogicalExpression("1|2&3", holds);
    EXPECT_THAT(asked, ElementsAre(1, 2, 3));
}

}  // namespace random_test
