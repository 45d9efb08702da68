#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/texture.h"

// Returns a texture that gives the picture the colours of a season or time of day. An unknown `name` changes nothing.
std::shared_ptr<const Texture> MakeColorLookUpTable(std::string_view name);
