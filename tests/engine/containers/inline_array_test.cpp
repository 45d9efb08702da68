/*
 * Checks a fixed-capacity array whose Swap exchanges which slots two indices refer to, while the
 * elements stay at their addresses.
 */
#include "engine/containers/inline_array.h"

#include <gtest/gtest.h>

namespace inline_array_test {

TEST(InlineArray, ExchangesSlotsAndNotElements) {
    InlineArray<int, 4> array;
    for (int value : {10, 11, 12}) EXPECT_TRUE(array.Add(value));
    int* const first = &array[0];
    // Index 3 is still unused, so the unused slot moves to index 0 and the next Add reuses the
    // slot of 10.
    array.Swap(0, 3);
    EXPECT_EQ(&array[3], first);
    EXPECT_TRUE(array.Add(13));  // Overwrites the element that `first` points to.
    EXPECT_EQ(*first, 13);
    EXPECT_FALSE(array.Add(14));
    EXPECT_EQ(array.Count(), 4);
    EXPECT_EQ(array.ToVector(), (std::vector{0, 11, 12, 13}));

    InlineArray<int, 4> copy = array;
    copy[1] = 20;
    EXPECT_EQ(array[1], 11);
    EXPECT_EQ(&array[4], &array[0]);
}

}  // namespace inline_array_test
