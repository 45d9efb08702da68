#pragma once

#include <random>

// Random numbers in a row that follow from one seed, the same on every device: to make things, where their order is
// fixed. A rule of the running match draws from RandomHelper.
class SeededRandom {
public:
    explicit SeededRandom(int seed) : _numbers(uint32_t(seed)) {}

    // From `lower` on; `upper` never comes out, unless there is nothing below it.
    int Next(int lower, int upper) {
        const uint64_t count = upper > lower ? uint64_t(int64_t(upper) - lower) : 1;
        return lower + int(_numbers() * count >> 32);
    }

private:
    std::mt19937 _numbers;  // Defined by the language to the last bit, which its distributions are not.
};
