#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/texture.h"

// The colour grading of a season or time of day: a lookup table, laid out as the renderer's "_Grade". An unknown name
// is logged and gives a table that changes nothing.
std::shared_ptr<const Texture> MakeColorLookUpTable(std::string_view name);
