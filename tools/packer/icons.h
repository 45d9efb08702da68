#pragma once

#include <filesystem>
#include <vector>

#include "engine/draw/sprite_entry.h"
#include "engine/math/color.h"
#include "packer/problems.h"

class Configurator;
class Models;

// Draws each SVG of the content's icons. Colours outside the palette and the theme are a problem.
std::vector<SpriteEntry> PackIcons(const std::filesystem::path& content, const std::filesystem::path& data,
                                   Problems& problems);

// Draws the icons of buildings, soldiers and enemies from their models.
void PackPortraits(const Configurator& tables, Models& models, Color teamCloth, const std::filesystem::path& data,
                   std::vector<SpriteEntry>& entries);
