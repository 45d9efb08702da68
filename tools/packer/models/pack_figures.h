#pragma once

#include <filesystem>

#include "packer/models/builder.h"

class Configurator;
class Models;

// Bakes the models of enemies, soldiers and citizens into a library of vertex animations, each in several levels of
// detail. The first clips of each model are idle, walk, attack and die.
void PackFigures(const Configurator& tables, const RecipeBook& recipes, Models& models,
                 const std::filesystem::path& file);
