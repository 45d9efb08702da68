#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/texture.h"

// Returns the "_Grade" texture of a season or time of day. For an unknown name, it changes no colours.
std::shared_ptr<const Texture> MakeColorLookUpTable(std::string_view name);
