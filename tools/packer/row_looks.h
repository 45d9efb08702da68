#pragma once

#include <filesystem>

#include "packer/problems.h"

class Configurator;
class Models;
class ParticleEffects;

// The models and effects that the screen asks for by a row must be there, and a building's must fit its tiles.
void CheckRowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems);

// The effects and the sounds that the rows of the battle name must be there. `sounds` is the folder of the recipes.
void CheckBattleCues(const Configurator& tables, const ParticleEffects& effects, const std::filesystem::path& sounds,
                     Problems& problems);
