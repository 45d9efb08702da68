#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/model/model.h"

// Draws a model into `size` rows of `size` pixels, from the top. Pixels are 0xAARRGGBB with premultiplied alpha.
// With a `cloth`, draws only the parts of that colour, in shades of white.
std::vector<uint32_t> DrawPortrait(const Model& model, int size, std::optional<Color> cloth = {});
