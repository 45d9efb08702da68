#pragma once

#include <filesystem>

#include "packer/models/builder.h"

class Configurator;
class Models;

// Bakes the models of enemies, soldiers and citizens into a library of vertex animations.
void PackFigures(const Configurator& tables, const RecipeBook& recipes, Models& models,
                 const std::filesystem::path& file);
