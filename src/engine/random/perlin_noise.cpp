#include "engine/random/perlin_noise.h"

#include <cmath>
#include <cstdint>

#include "engine/math/vector.h"

namespace {

// The gradient at a grid point: one of eight directions, chosen by a hash.
Vector2 Slope(int x, int y) {
    constexpr float Diagonal = 0.70710678f;
    constexpr Vector2 Directions[] = {{1, 0},  {Diagonal, Diagonal},   {0, 1},  {-Diagonal, Diagonal},
                                      {-1, 0}, {-Diagonal, -Diagonal}, {0, -1}, {Diagonal, -Diagonal}};
    uint32_t mixed = uint32_t(x) * 0x9E3779B1u + uint32_t(y) * 0x85EBCA77u;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    mixed = (mixed ^ mixed >> 13) * 0x297A2D39u;
    return Directions[mixed >> 29];
}

float Smooth(float part) { return part * part * part * (part * (part * 6 - 15) + 10); }

}  // namespace

float PerlinNoise(float x, float y) {
    const int left = int(std::floor(x)), bottom = int(std::floor(y));
    const Vector2 inside{x - float(left), y - float(bottom)};
    const auto height = [&](int right, int top) {
        return Dot(Slope(left + right, bottom + top), inside - Vector2{float(right), float(top)});
    };
    const float across = Smooth(inside.x);
    const float sum =
        Lerp(Lerp(height(0, 0), height(1, 0), across), Lerp(height(0, 1), height(1, 1), across), Smooth(inside.y));
    return 0.5f + sum * 0.70710678f;
}
