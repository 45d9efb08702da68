#pragma once

#include "engine/random/seeded_random.h"
#include "sim/math/fix.h"

// The simulation's random numbers. All peers must make a seed from the same values.
namespace RandomHelper {

// In [0, 2147483647].
constexpr int32_t Next(int32_t seed) { return int32_t((uint32_t(seed) * 1103515245 + 12345) & 0x7FFFFFFF); }

// In [lower, upper); `lower` if they are equal.
constexpr int32_t RandomInt(int32_t lower, int32_t upper, int32_t seed) {
    return lower == upper ? lower : lower + Next(seed) % (upper - lower);
}

// In [min, max), in steps of 0.001.
constexpr Fix RandomFix(Fix min, Fix max, int32_t seed) {
    return Fix(RandomInt(int32_t(min * 1000), int32_t(max * 1000), seed)) / 1000;
}
constexpr Fix RandomFix01(int32_t seed) { return RandomFix(0, 1, seed); }

// Like RandomFix, but returns a float. For display only.
constexpr float RandomFloat(float min, float max, int32_t seed) {
    return float(RandomInt(int32_t(min * 1000), int32_t(max * 1000), seed)) / 1000;
}

// Takes one number from `generator`, even if the bounds are equal.
inline int32_t Range(SeededRandom& generator, int32_t minInclude, int32_t maxExclude) {
    const int32_t draw = generator.Next();
    return minInclude == maxExclude ? minInclude : minInclude + draw % (maxExclude - minInclude);
}

}  // namespace RandomHelper
