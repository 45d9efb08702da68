#pragma once

#include <string>
#include <string_view>

#include "engine/draw/texture.h"

// A picture as the packed data hold it. It is unpacked in a fifth of the time that a PNG takes: a page of the menu
// opens dozens at once.
std::string PackPicture(const Texture& picture);

// Throws for what PackPicture has not written.
Texture UnpackPicture(std::string_view packed);
