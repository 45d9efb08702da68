#include "engine/math/color_space.h"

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
