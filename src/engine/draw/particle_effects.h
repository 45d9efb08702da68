#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/particles.h"

// Particles of one kind in an effect.
struct ParticleLayer : ParticleEffect {
    std::string model;   // What each of them looks like in the world,
    std::string sprite;  // or in the interface.
    bool glows = false;  // Also at night. A sprite adds its light to what lies under it.
    RECORD_OF_BASE(ParticleLayer, ParticleEffect, model, sprite, glows)
};

// How an effect answers to the scale at which it is played.
struct ParticleScaler {
    float basic_scale = 1;              // At which it looks as its layers say.
    float scale_slope_total = 1;        // Below 1 it grows less than it is asked to.
    float scale_slope_y = 1;            // The same once more for its height.
    bool use_modify_parameters = true;  // A larger one has more particles, too,
    bool use_modify_speed = false;      // and they start faster.

    float RatioFor(float targetScale) const { return scale_slope_total * (targetScale / basic_scale - 1) + 1; }
    float HeightRatioFor(float ratio) const { return scale_slope_y * (ratio - 1) + 1; }

    RECORD(ParticleScaler, basic_scale, scale_slope_total, scale_slope_y, use_modify_parameters, use_modify_speed)
};

struct LayeredEffect {
    std::string key;
    std::vector<ParticleLayer> layers;
    ParticleScaler scaler = {.use_modify_parameters = false};  // Unless it has one of its own, it only grows.
    RECORD(LayeredEffect, key, layers, scaler)
};

// The particle effects of the game by their keys, from the file that the build packs them into.
class ParticleEffects {
public:
    // Throws std::runtime_error when the file is missing or damaged.
    explicit ParticleEffects(const std::filesystem::path& file);

    // Null when there is no such effect.
    const LayeredEffect* Find(std::string_view key) const;

    std::span<const LayeredEffect> All() const { return _effects; }  // By the alphabet.

private:
    std::vector<LayeredEffect> _effects;  // In the order of their keys.
};

// Writes the file that ParticleEffects reads.
void WriteParticleEffects(const std::filesystem::path& file, const std::vector<LayeredEffect>& effects);
