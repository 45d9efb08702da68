#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/particles.h"

// Particles of one kind in an effect.
struct ParticleLayer : ParticleEffect {
    std::string model;   // The shape of each particle in the world.
    std::string sprite;  // The picture of each particle in the interface.
    bool glows = false;  // As bright at night as by day. In the interface, blended additively.
    RECORD_OF_BASE(ParticleLayer, ParticleEffect, model, sprite, glows)
};

// How an effect changes with the scale at which it is played.
struct ParticleScaler {
    float basic_scale = 1;              // The scale at which the layers are unchanged.
    float scale_slope_total = 1;        // Below 1, the effect grows less than the scale.
    float scale_slope_y = 1;            // Below 1, the effect's height grows less than its width.
    bool use_modify_parameters = true;  // A larger effect also has more particles.
    bool use_modify_speed = false;      // With use_modify_parameters, a larger effect's particles also start faster.

    float RatioFor(float targetScale) const { return scale_slope_total * (targetScale / basic_scale - 1) + 1; }
    float HeightRatioFor(float ratio) const { return scale_slope_y * (ratio - 1) + 1; }

    RECORD(ParticleScaler, basic_scale, scale_slope_total, scale_slope_y, use_modify_parameters, use_modify_speed)
};

struct LayeredEffect {
    std::string key;
    std::vector<ParticleLayer> layers;
    ParticleScaler scaler = {.use_modify_parameters = false};  // By default, scaling only changes the size.
    RECORD(LayeredEffect, key, layers, scaler)
};

class ParticleEffects {
public:
    // Throws std::runtime_error when the file is missing or damaged.
    explicit ParticleEffects(const std::filesystem::path& file);

    // Null if there is no such effect.
    const LayeredEffect* Find(std::string_view key) const;

    std::span<const LayeredEffect> All() const { return _effects; }  // Sorted by key.

private:
    std::vector<LayeredEffect> _effects;
};

void WriteParticleEffects(const std::filesystem::path& file, const std::vector<LayeredEffect>& effects);
