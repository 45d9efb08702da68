#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/draw/particles.h"

// Particles of one kind in an effect.
struct ParticleLayer {
    std::string model;  // What each of them looks like.
    ParticleEffect effect;
    bool glows = false;  // Also at night.
};

// What the particle effects of a match look like, by their keys. Their scale is a building's width or a figure's.
const std::map<std::string, std::vector<ParticleLayer>, std::less<>>& ParticleEffects();
