#pragma once

#include "packer/problems.h"

class Configurator;
class Models;
class ParticleEffects;

// The models and effects that the screen asks for by a row must be there, and a building's must fit its tiles.
void CheckRowLooks(const Configurator& tables, Models& models, const ParticleEffects& effects, Problems& problems);
