#pragma once

#include <filesystem>
#include <vector>

#include "engine/draw/sprite_entry.h"
#include "engine/math/color.h"
#include "packer/problems.h"

class Configurator;
class Models;

// Draws each SVG of the content's icons as a PNG of the same name. Colours that are neither in the game's palette nor
// in the theme are a problem.
std::vector<SpriteEntry> PackIcons(const std::filesystem::path& content, const std::filesystem::path& data,
                                   Problems& problems);

// Buildings, soldiers and enemies need no drawings: their icons are pictures of their models. Beside a soldier's lies a
// picture of the parts in his team's colour: "..._teamcolor".
void PackPortraits(const Configurator& tables, Models& models, Color teamCloth, const std::filesystem::path& data,
                   std::vector<SpriteEntry>& entries);
