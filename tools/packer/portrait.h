#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/model/model.h"

// A picture of a model with a dark outline and nothing behind it: `size` rows of as many pixels from the top, each
// 0xAARRGGBB with its colour already multiplied by its opacity. Of a cloth it shows only that, in white and without an
// outline: laid over the whole picture it can take any colour.
std::vector<uint32_t> DrawPortrait(const Model& model, int size, std::optional<Color> cloth = {});
