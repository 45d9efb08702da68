#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;
class Models;

// Draws each SVG of `source` as a PNG of the same name. Colours that are not in the game's palette are a problem.
void PackIcons(const std::filesystem::path& source, const std::filesystem::path& palette,
               const std::filesystem::path& target, Problems& problems);

// Buildings, soldiers and enemies need no drawings: their icons are pictures of their models.
void PackPortraits(const Configurator& tables, Models& models, const std::filesystem::path& target);
