#pragma once

#include <set>

#include "engine/model/model.h"
#include "packer/models/recipe.h"

// Soldiers show their team's colour in place of this one.
inline constexpr char TeamCloth[] = "cloth_blue";

// All recipes and the one palette that they share.
struct RecipeBook {
    std::map<std::string, Color> palette;
    std::map<std::string, ModelRecipe> models;
    std::set<std::string> finished;  // Every model but those in the folder "pieces", which are only parts of others.
};

// Throws CellError if a recipe has a mistake.
Model BuildModel(const RecipeBook& book, const std::string& name);
