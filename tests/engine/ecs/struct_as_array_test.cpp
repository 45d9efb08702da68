#include "engine/ecs/struct_as_array.h"

#include <gtest/gtest.h>

namespace {

TEST(StructAsArray, KeepsTheNearestInOrder) {
    StructAsArray<int, 4> nearest;
    for (const int distance : {50, 20, 90, 10, 60, 30}) {
        if (nearest.GetLength() == 4 && distance >= nearest[3]) continue;
        nearest.Add(distance);
        int slot = nearest.GetLength() - 1;
        for (; slot > 0 && nearest[slot - 1] > distance; --slot) nearest.Swap(slot, slot - 1);
        nearest[slot] = distance;
    }
    const StructAsArray<int, 4> copy = nearest;
    nearest = {};
    EXPECT_EQ(nearest.GetLength(), 0);
    ASSERT_EQ(copy.GetLength(), 4);
    for (int slot = 0; slot < 4; ++slot) EXPECT_EQ(copy[slot], (std::array{10, 20, 30, 50}[slot]));
    EXPECT_EQ(copy[-1], 10);
    EXPECT_EQ(copy[4], 10);
}

}  // namespace
