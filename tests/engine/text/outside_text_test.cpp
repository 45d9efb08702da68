/*
 * Feeds gunzip and the regular expressions with oversized, damaged and malformed input. Limits
 * count unpacked bytes, and refusals arrive as std::invalid_argument.
 */
#include <gmock/gmock.h>

#include "engine/text/bytes.h"
#include "engine/text/regex.h"

namespace outside_text_test {

TEST(Gunzip, StopsAtItsLimit) {
    const std::string bomb = Miscs::Gzip(std::string(100'000, 'x'));
    EXPECT_EQ(Miscs::Gunzip(bomb, 100'000).size(), 100'000u);
    EXPECT_THROW(Miscs::Gunzip(bomb, 99'999), std::invalid_argument);
    EXPECT_THROW(Miscs::Gunzip(bomb, 0), std::invalid_argument);
    EXPECT_EQ(Miscs::Gunzip(Miscs::Gzip(""), 0), "");
}

TEST(Gunzip, ReadsAllMembers) {
    const std::string first = Miscs::Gzip("first "), second = Miscs::Gzip("second");
    EXPECT_EQ(Miscs::Gunzip(first + second), "first second");
    // The two members hold 12 bytes together, so the limit of 11 applies to their sum.
    EXPECT_THROW(Miscs::Gunzip(first + second, 11), std::invalid_argument);
    EXPECT_THROW(Miscs::Gunzip(first + "rubbish"), std::invalid_argument);
    EXPECT_THROW(Miscs::Gunzip(first + second.substr(0, 15)), std::invalid_argument);
}

TEST(Regex, FindsGroupsAndSurvivesHostileText) {
    // Starting at byte 3 skips "a=1"; the optional group that took no part keeps its place.
    EXPECT_THAT(Regex(R"((\w+)=(x)?(\d))").Match("a=1 \xFF名=2", 3), testing::ElementsAre("名=2", "名", "", "2"));
    EXPECT_FALSE(Regex("^a$").IsMatch("a\n"));
    EXPECT_TRUE(Regex("^$").IsMatch({}));
    // The c after the x cannot count, and a million repetitions must not exhaust the stack.
    EXPECT_FALSE(Regex("^(a|b)*c").IsMatch(std::string(1'000'000, 'a') + "xc"));
    EXPECT_THROW(Regex("("), std::invalid_argument);
}

}  // namespace outside_text_test
