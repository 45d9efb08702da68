#pragma once

#include <string>
#include <string_view>

#include "engine/draw/texture.h"

// Compresses a picture into a form that unpacks quickly.
std::string PackPicture(const Texture& picture);

// Throws std::runtime_error if `packed` is not from PackPicture.
Texture UnpackPicture(std::string_view packed);
