#pragma once

#include "engine/math/color.h"
#include "engine/math/vector.h"

// Converts between sRGB, as shown on screens, and linear light. Opacity is the same in both.
namespace Miscs {

float GammaToLinearSpace(float value);
float LinearToGammaSpace(float value);

Color ToLinearColorSpace(Color color);
Color ToGammaColorSpace(Color color);

// `hue` is a fraction of the colour wheel; 0 is red. Values are not clamped.
struct Hsv {
    float hue, saturation, value;
};
Hsv ToHsv(Color color);
Color FromHsv(Hsv hsv);

constexpr Vector4 ToFloat4(Color color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace Miscs
