#pragma once

#include "engine/math/color.h"
#include "engine/math/vector.h"

// Colours as a screen shows them and as light adds up. Opacity is the same in both.
namespace Miscs {

float GammaToLinearSpace(float value);
float LinearToGammaSpace(float value);

Color ToLinearColorSpace(Color color);
Color ToGammaColorSpace(Color color);

// The hue is in turns from red. Nothing is clamped.
struct Hsv {
    float hue, saturation, value;
};
Hsv ToHsv(Color color);
Color FromHsv(Hsv hsv);

constexpr Vector4 ToFloat4(Color color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace Miscs
