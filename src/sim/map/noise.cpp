#include "sim/map/noise.h"

#include <algorithm>

#include "engine/random/seeded_random.h"

namespace {

// A random gradient at the grid point (x, y), multiplied by the offset from the point.
Fix Pull(int32_t x, int32_t y, Fix toX, Fix toY) {
    constexpr TileIndex Directions[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    uint32_t hash = uint32_t(x) * 0x9E3779B1 ^ uint32_t(y) * 0x85EBCA77;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
    hash ^= hash >> 13;
    const TileIndex up = Directions[hash >> 4 & 7];
    return toX * up.x + toY * up.y;
}

constexpr Fix Smooth(Fix t) { return t * t * t * (t * (t * 6 - 15) + 10); }

// Returns the noise at a position, between about -1 and 1.
Fix GradientNoise(Fix x, Fix y) {
    const int32_t column = Mathd::FloorToInt(x), row = Mathd::FloorToInt(y);
    const Fix right = x - column, up = y - row;
    const Fix across = Smooth(right);
    const Fix low = Mathd::Lerp(across, Pull(column, row, right, up), Pull(column + 1, row, right - 1, up));
    const Fix high =
        Mathd::Lerp(across, Pull(column, row + 1, right, up - 1), Pull(column + 1, row + 1, right - 1, up - 1));
    return Mathd::Lerp(Smooth(up), low, high);
}

}  // namespace

TileMap<Fix> GenerateNoiseMap(int width, int seed, const NoiseConfig& config, Vector2d offset) {
    TileMap<Fix> heights(width);
    SeededRandom random(seed);
    const Fix middle = Fix(width) * Fix::Half;
    Fix amplitude = 1, frequency = Fix::One / Mathd::Max(config.noiseScale, Fix(0.0001));
    for (int octave = 0; octave < config.octaves; ++octave) {
        const Fix offsetX = offset.x + random.Next(-100000, 100000);
        const Fix offsetY = offset.y + random.Next(-100000, 100000);
        ForEachTile(width, [&](TileIndex tile) {
            const Fix x = (Fix(tile.x) - middle) * frequency + offsetX,
                      y = (Fix(tile.y) - middle) * frequency + offsetY;
            heights[tile] += amplitude * GradientNoise(x, y);
        });
        amplitude *= config.persistence;
        frequency *= Mathd::Max(config.lacunarity, 1);
    }

    const auto [lowest, highest] = std::ranges::minmax(heights.Values());
    const Fix scale = Fix::One / (highest - lowest);
    for (Fix& height : heights.Values()) height = Mathd::Clamp01((height - lowest) * scale);
    return heights;
}
