#pragma once

#include <memory>
#include <string_view>

#include "engine/draw/texture.h"

// The mood of a season or an hour: a table that gives each colour of the picture another one, laid out as the
// renderer's "_Grade". An unknown name is logged, and its table changes nothing.
std::shared_ptr<const Texture> MakeColorLookUpTable(std::string_view name);
