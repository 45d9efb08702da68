#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;
class Models;
class ParticleEffects;

// Checks that the models and worker effects that the tables need exist, and that buildings fit their tiles.
void CheckRowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems);

// Checks that the effects and sounds of the battle exist. `sounds` is the folder of the sound recipes.
void CheckBattleCues(const Configurator& tables, const ParticleEffects& effects, const std::filesystem::path& sounds,
                     Problems& problems);
