#pragma once

#include <filesystem>

#include "engine/draw/particle_effects.h"
#include "packer/models/builder.h"
#include "packer/problems.h"

RecipeBook ReadRecipeBook(const std::filesystem::path& source, Problems& problems);

// Checks that each spot names a particle effect or one of the places that the game uses.
void CheckSpots(const RecipeBook& book, const ParticleEffects& effects, Problems& problems);

// Builds the models in `book.finished`. Writes them to `file` if there are no problems.
void PackModels(const RecipeBook& book, const std::filesystem::path& file, Problems& problems);
