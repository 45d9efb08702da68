#pragma once

#include <set>

#include "engine/model/model.h"
#include "packer/models/recipe.h"

// On a soldier this colour is replaced by his team's.
inline constexpr char TeamCloth[] = "cloth_blue";

// All recipes and the one palette that they share.
struct RecipeBook {
    std::map<std::string, Color> palette;
    std::map<std::string, ModelRecipe> models;
    std::set<std::string> finished;  // All but those of the folder "pieces", which only others use.
};

// Throws CellError.
Model BuildModel(const RecipeBook& book, const std::string& name);
