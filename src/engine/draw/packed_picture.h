#pragma once

#include <string>
#include <string_view>

#include "engine/draw/texture.h"

// Converts a picture to the format of the packed data, which is unpacked five times as fast as a PNG.
std::string PackPicture(const Texture& picture);

// Throws std::runtime_error if `packed` is not in this format.
Texture UnpackPicture(std::string_view packed);
