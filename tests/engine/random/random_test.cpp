/*
 * Pins the exact sequences of SeededRandom, and checks Random and PerlinNoise by sampling them
 * many times. The former must never change for a given seed, while the latter two are held to
 * ranges, an even spread and small steps.
 */
#include "engine/random/random.h"

#include <gmock/gmock.h>

#include "engine/random/perlin_noise.h"
#include "engine/random/seeded_random.h"

namespace random_test {

TEST(SeededRandom, GivesItsNumbersForGood) {
    // The seed's sign does not matter, as 42 and -42 show. INT32_MIN has no positive counterpart
    // in int32_t, but still needs a fixed sequence.
    const struct {
        int32_t seed;
        int32_t numbers[3];
    } cases[] = {{0, {1559595546, 1755192844, 1649316166}},
                 {42, {1434747710, 302596119, 269548474}},
                 {-42, {1434747710, 302596119, 269548474}},
                 {INT32_MIN, {1559595546, 1755192844, 1649316172}}};
    for (const auto& [seed, numbers] : cases) {
        SeededRandom random(seed);
        for (const int32_t number : numbers) EXPECT_EQ(random.Next(), number) << seed;
    }
}

TEST(SeededRandom, SpreadsItsNumbersOverARange) {
    SeededRandom random(42);
    EXPECT_EQ(random.Next(0, 100), 66);  // The first number, 1434747710, is 66.8 % of the maximum.
    // The second number is 14.09 % of the maximum. The offset is cut to 14 before -100 is added.
    // Cutting the sum -85.9 toward zero would give -85.
    EXPECT_EQ(random.Next(-100, 0), -86);
    EXPECT_EQ(random.Next(7, 7), 7);
    // The width of this range, 4294967295, does not fit int32_t.
    EXPECT_EQ(random.Next(INT32_MIN, INT32_MAX), 97771820);
}

TEST(Random, StaysInItsRanges) {
    Random random;
    std::vector<int> counts(4);
    for (int i = 0; i < 4000; ++i) {
        // Int leaves out its upper bound: -2 to 1 become the indices 0 to 3, and at() would throw
        // for a 2.
        ++counts.at(size_t(random.Int(-2, 2) + 2));
        const float number = random.Float(-3, 5);
        EXPECT_TRUE(number >= -3 && number <= 5);
        EXPECT_LE(Length(random.InUnitCircle()), 1.0001f);
    }
    // About 1000 hits are expected for each of the four values, so 800 leaves room for chance.
    EXPECT_THAT(counts, testing::Each(testing::Gt(800)));
    EXPECT_EQ(random.Int(3, 3), 3);
}

TEST(PerlinNoise, IsSmoothAndFillsItsRange) {
    float lowest = 1, highest = 0, steepest = 0;
    for (float y = -50; y < 50; y += 0.37f) {
        float last = PerlinNoise(-50, y);
        for (float x = -50; x < 50; x += 0.01f) {
            const float noise = PerlinNoise(x, y);
            lowest = std::min(lowest, noise);
            highest = std::max(highest, noise);
            steepest = std::max(steepest, std::abs(noise - last));
            last = noise;
        }
    }
    EXPECT_TRUE(lowest >= 0 && lowest < 0.1f) << lowest;
    EXPECT_TRUE(highest <= 1 && highest > 0.9f) << highest;
    EXPECT_LT(steepest, 0.03f);
    EXPECT_EQ(PerlinNoise(17, -4), 0.5f);
}

}  // namespace random_test
