#include "engine/math/color_space.h"

#include <algorithm>
#include <cmath>

float Miscs::GammaToLinearSpace(float value) {
    if (value <= 0.04045f) return value / 12.92f;
    if (value < 1) return float(std::pow(double((value + 0.055f) / 1.055f), 2.4));
    return float(std::pow(double(value), 2.2));
}

float Miscs::LinearToGammaSpace(float value) {
    if (value <= 0) return 0;
    if (value <= 0.0031308f) return value * 12.92f;
    if (value < 1) return float(std::pow(double(value), 0.41666666)) * 1.055f - 0.055f;
    return float(std::pow(double(value), 0.45454544));
}

Color Miscs::ToLinearColorSpace(Color color) {
    return {GammaToLinearSpace(color.r), GammaToLinearSpace(color.g), GammaToLinearSpace(color.b), color.a};
}

Color Miscs::ToGammaColorSpace(Color color) {
    return {LinearToGammaSpace(color.r), LinearToGammaSpace(color.g), LinearToGammaSpace(color.b), color.a};
}

Miscs::Hsv Miscs::ToHsv(Color color) {
    const auto [r, g, b, a] = color;
    const auto [least, most] = std::minmax({r, g, b});
    const float range = most - least;
    if (range <= 0) return {0, 0, most};
    const float sixths = most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
    return {std::fmod(sixths / 6 + 1, 1.0f), range / most, most};
}

Color Miscs::FromHsv(Hsv hsv) {
    const auto channel = [&](float offset) {
        const float sixths = std::fmod(offset + 6 * hsv.hue, 6.0f);
        return hsv.value * (1 - hsv.saturation * std::clamp(std::min(sixths, 4 - sixths), 0.0f, 1.0f));
    };
    return {channel(5), channel(3), channel(1)};
}
