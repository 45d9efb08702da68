#pragma once

#include "engine/math/color.h"

// Colours as a screen shows them and as light adds up. Opacity is the same in both.
namespace Miscs {

float GammaToLinearSpace(float value);
float LinearToGammaSpace(float value);

Color ToLinearColorSpace(Color color);
Color ToGammaColorSpace(Color color);

}  // namespace Miscs
