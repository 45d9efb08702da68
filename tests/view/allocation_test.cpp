#ifndef __SANITIZE_ADDRESS__

#include <gtest/gtest.h>

#include "count_allocations.h"
#include "view/test_game.h"

namespace allocation_test {

TEST(MatchScene, AnIdleFrameAllocatesNothing) {
    TestMatchScene game;
    game.Frames(300);
    const int64_t before = allocations;
    game.Frames(100);
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace allocation_test

#endif
