#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;
class Models;
class ParticleEffects;

// Reports missing models and worker effects, and buildings that do not fit their tiles.
void CheckRowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems);

// Checks that the effects and sounds of the battle exist. `sounds` is the folder of the sound recipes.
void CheckBattleCues(const Configurator& tables, const ParticleEffects& effects, const std::filesystem::path& sounds,
                     Problems& problems);
