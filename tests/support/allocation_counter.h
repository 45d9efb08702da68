#pragma once

#include <cstdint>

// Counts how often this thread takes memory with `new`, from the counter's construction on. The sanitizers have a `new`
// of their own: under them nothing is counted, and the test is reported as skipped.
//
//     const AllocationCounter allocations;
//     match.Run(1000);
//     EXPECT_EQ(allocations.Count(), 0);
class AllocationCounter {
public:
    AllocationCounter();

    int64_t Count() const;

private:
    int64_t _before;
};
