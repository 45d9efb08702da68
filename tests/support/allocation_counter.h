#pragma once

#include <cstdint>

// Counts how often this thread allocates with `new`. Under the sanitizers, the test counts as skipped.
class AllocationCounter {
public:
    AllocationCounter();

    int64_t Count() const;

private:
    int64_t _before;
};
