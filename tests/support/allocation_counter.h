#pragma once

#include <cstdint>

// Counts how often this thread allocates memory with `new` since the counter was created. The sanitizers replace `new`,
// so under them the test is skipped.
class AllocationCounter {
public:
    AllocationCounter();

    int64_t Count() const;

private:
    int64_t _before;
};
