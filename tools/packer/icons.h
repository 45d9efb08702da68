#pragma once

#include <filesystem>
#include <vector>

#include "engine/draw/sprite_entry.h"
#include "engine/math/color.h"
#include "packer/problems.h"

class Configurator;
class Models;

// Draws each SVG of the content's icons into a packed picture of the same name. Colours that are neither in the game's
// palette nor in the theme are a problem.
std::vector<SpriteEntry> PackIcons(const std::filesystem::path& content, const std::filesystem::path& data,
                                   Problems& problems);

// Draws the icons of buildings, soldiers and enemies from their models. Each icon of a soldier has a second picture
// with "_teamcolor" in its name, which shows only the parts in his team's colour.
void PackPortraits(const Configurator& tables, Models& models, Color teamCloth, const std::filesystem::path& data,
                   std::vector<SpriteEntry>& entries);
