#include "server/http/quota.h"

#include <gtest/gtest.h>

namespace quota_test {

TEST(Quota, ComesBackBitByBitOrWhenItIsGivenBack) {
    Quota quota(3, 10);
    EXPECT_EQ(quota.Take("a", 1000, 3), 0);
    EXPECT_EQ(quota.Take("a", 1000), 10);
    EXPECT_EQ(quota.Take("b", 1000), 0);
    EXPECT_EQ(quota.Take("a", 1009, 2), 11);
    EXPECT_EQ(quota.Take("a", 1010), 0);
    quota.GiveBack("a", 2);
    EXPECT_EQ(quota.Take("a", 1010, 2), 0);
    EXPECT_EQ(quota.Take("a", 5000, 3), 0);
}

TEST(Quota, AClockThatWasSetBackNeitherLocksOutNorForgets) {
    Quota quota(3, 10);
    EXPECT_EQ(quota.Take("a", 1'000'000, 2), 0);
    EXPECT_EQ(quota.Take("a", 1000), 0);
    EXPECT_EQ(quota.Take("a", 1000), 10);
    EXPECT_EQ(quota.Take("a", 1010), 0);
}

TEST(Quota, CallsThatComeOutOfOrderGainNothing) {
    Quota quota(3, 10);
    EXPECT_EQ(quota.Take("a", 1000, 3), 0);
    for (int call = 0; call < 100; ++call) EXPECT_EQ(quota.Take("a", 1000 - call % 2), 10);
}

}  // namespace quota_test
