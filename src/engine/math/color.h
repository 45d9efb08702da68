#pragma once

#include <cstdint>

#include "engine/math/vector.h"

// Red, green, blue and opacity, usually from 0 to 1 and in sRGB (not linear).
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;

    // 0xRRGGBB
    static constexpr Color Hex(uint32_t rgb, float a = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, a};
    }
};

constexpr Color Lerp(Color from, Color to, float part) {
    return {Lerp(from.r, to.r, part), Lerp(from.g, to.g, part), Lerp(from.b, to.b, part), Lerp(from.a, to.a, part)};
}
