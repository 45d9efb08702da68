#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/model/model.h"

// Draws a model with a dark outline on a transparent background: `size` rows of `size` pixels, from the top, each
// 0xAARRGGBB with premultiplied alpha. With a `cloth` it draws only the parts of that colour, in shades of white and
// without an outline.
std::vector<uint32_t> DrawPortrait(const Model& model, int size, std::optional<Color> cloth = {});
