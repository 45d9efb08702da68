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

// How an effect answers to the scale at which it is played.
struct ParticleScaler {
    float scale_slope_total = 1;         // Below 1 it grows less than it is asked to.
    bool use_modify_parameters = false;  // A larger one has more particles, too.

    float RatioFor(float targetScale) const { return scale_slope_total * (targetScale - 1) + 1; }
};

struct LayeredEffect {
    std::vector<ParticleLayer> layers;
    ParticleScaler scaler;
};

// What the particle effects of a match look like, by their keys. Their scale is a building's width or a figure's.
const std::map<std::string, LayeredEffect, std::less<>>& ParticleEffects();
