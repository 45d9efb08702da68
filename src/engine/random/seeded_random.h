#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

// A seed must give the same numbers on every device and in every version of the game.
class SeededRandom {
public:
    explicit SeededRandom(int32_t seed);

    // In [0, 2^31 - 2].
    int32_t Next();

    // In [lower, upper); `lower` if they are equal.
    int32_t Next(int32_t lower, int32_t upper);

private:
    std::array<int32_t, 55> _numbers;
    size_t _place = 0;
};
