#pragma once

#include <filesystem>
#include <vector>

#include "engine/math/color.h"

// Rows of pixels from the top down.
void WritePng(const std::filesystem::path& path, int width, const std::vector<Color>& pixels);
