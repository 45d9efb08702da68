#include <gtest/gtest.h>

#include "support/allocation_counter.h"
#include "view/test_game.h"

namespace allocation_test {

TEST(MatchScene, AnIdleFrameAllocatesNothing) {
    TestMatchScene game;
    game.Frames(300);
    const AllocationCounter allocations;
    game.Frames(100);
    EXPECT_EQ(allocations.Count(), 0);
}

}  // namespace allocation_test
