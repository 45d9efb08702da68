#include "view/effects/particle_effects.h"

namespace {

const Curve Swells = Curve::Straight({{0, 0.4f}, {0.3f, 0.9f}, {1, 1.4f}});
const Curve Shrinks = Curve::Straight({{0, 1}, {0.6f, 0.9f}, {1, 0}});

Gradient From(uint32_t first, uint32_t last) { return {{{0, Color::Hex(first)}, {1, Color::Hex(last)}}}; }

// What swells in the air and is gone.
Gradient Fading(uint32_t first, uint32_t last) {
    return {{{0, Color::Hex(first, 0.7f)}, {0.3f, Color::Hex(first, 0.55f)}, {1, Color::Hex(last, 0)}}};
}

// All at once, so that the source is free for the next one in the next frame.
constexpr float Instant = 0.001f;
std::vector<ParticleEffect::Burst> Burst(float low, float high) { return {{0, {low, high}}}; }

ParticleLayer Splinters(const char* model, float low, float high) {
    return {model,
            {.duration = Instant,
             .bursts = Burst(low, high),
             .radius = 0.04f,
             .spread = 50,
             .startSpeed = {0.7f, 1.3f},
             .startSize = {0.05f, 0.1f},
             .lifetime = {0.4f, 0.7f},
             .gravity = 4,
             .sizeOverLife = Shrinks}};
}

ParticleLayer Debris(const char* model) {
    return {model,
            {.duration = Instant,
             .bursts = Burst(8, 12),
             .radius = 0.6f,
             .spread = 60,
             .startSpeed = {1.6f, 3.9f},
             .startSize = {0.13f, 0.32f},
             .lifetime = {0.7f, 1.1f},
             .gravity = 6,
             .sizeOverLife = Shrinks}};
}

// Of the fog that was there.
const ParticleLayer Wisps = {"particle_puff",
                             {.duration = Instant,
                              .bursts = Burst(3, 5),
                              .radius = 0.5f,
                              .spread = 70,
                              .startSpeed = {0.5f, 1.1f},
                              .startSize = {0.15f, 0.35f},
                              .lifetime = {0.6f, 1.1f},
                              .gravity = -0.4f,
                              .sizeOverLife = Swells,
                              .colorOverLife = Fading(0xE6EEF2, 0xFFFFFF)}};

const ParticleLayer Dust = {"particle_puff",
                            {.duration = Instant,
                             .bursts = Burst(7, 9),
                             .radius = 0.75f,
                             .spread = 85,
                             .startSpeed = {0.45f, 1.3f},
                             .startSize = {0.25f, 0.5f},
                             .lifetime = {0.7f, 1.3f},
                             .gravity = -0.3f,
                             .sizeOverLife = Swells,
                             .colorOverLife = Fading(0xE9DDC2, 0xF6F0E0)}};

const ParticleLayer WorkDust = {"particle_puff",
                                {.duration = Instant,
                                 .bursts = Burst(1, 2),
                                 .radius = 0.8f,
                                 .spread = 60,
                                 .startSpeed = {0.15f, 0.4f},
                                 .startSize = {0.12f, 0.27f},
                                 .lifetime = {0.8f, 1.4f},
                                 .gravity = -0.15f,
                                 .sizeOverLife = Swells,
                                 .colorOverLife = Fading(0xD9C9A6, 0xF0E7D2)}};

const ParticleLayer Fountain = {"particle_spark",
                                {.duration = 1.5f,
                                 .ratePerSecond = {50, 60},
                                 .radius = 0.8f,
                                 .spread = 30,
                                 .startSpeed = {5, 8},
                                 .startSize = {0.2f, 0.4f},
                                 .lifetime = {1.4f, 2},
                                 .gravity = 6,
                                 .sizeOverLife = Shrinks,
                                 .colorOverLife = From(0xFFF0B0, 0xFFB84A)},
                                true};

const ParticleLayer Glitter = {"particle_spark",
                               {.duration = Instant,
                                .bursts = Burst(8, 11),
                                .radius = 0.7f,
                                .spread = 40,
                                .startSpeed = {2.1f, 3.9f},
                                .startSize = {0.15f, 0.27f},
                                .lifetime = {0.7f, 1.2f},
                                .gravity = 3,
                                .sizeOverLife = Shrinks,
                                .colorOverLife = From(0xFFE9A0, 0xFFB84A)},
                               true};

const ParticleLayer Smoke = {"particle_puff",
                             {.duration = Instant,
                              .bursts = Burst(1, 1),
                              .radius = 0.03f,
                              .spread = 20,
                              .startSpeed = {0.3f, 0.45f},
                              .startSize = {0.2f, 0.34f},
                              .lifetime = {2.2f, 3.2f},
                              .gravity = -0.06f,
                              .sizeOverLife = Swells,
                              .colorOverLife = Fading(0xC9C5BE, 0xF1EEE8)}};

const ParticleLayer Sparks = {"particle_spark",
                              {.duration = Instant,
                               .bursts = Burst(1, 2),
                               .radius = 0.15f,
                               .spread = 25,
                               .startSpeed = {0.5f, 0.9f},
                               .startSize = {0.06f, 0.12f},
                               .lifetime = {0.9f, 1.5f},
                               .sizeOverLife = Shrinks,
                               .colorOverLife = From(0xFFD27A, 0xFF7A2E)},
                              true};

const ParticleLayer Flame = {"particle_spark",
                             {.duration = Instant,
                              .bursts = Burst(2, 3),
                              .radius = 0.12f,
                              .spread = 15,
                              .startSpeed = {0.5f, 0.9f},
                              .startSize = {0.14f, 0.26f},
                              .lifetime = {0.4f, 0.7f},
                              .sizeOverLife = Shrinks,
                              .colorOverLife = From(0xFFE27A, 0xFF6A24)},
                             true};

const ParticleLayer Whirl = {"particle_puff",
                             {.looping = true,
                              .ratePerSecond = {36, 44},
                              .radius = 0.15f,
                              .spread = 25,
                              .startSpeed = {1, 1.8f},
                              .startSize = {0.4f, 0.7f},
                              .lifetime = {0.7f, 1.1f},
                              .sizeOverLife = Swells,
                              .colorOverLife = Fading(0xB9AE98, 0xE3EAEC)}};

const ParticleLayer FireTrail = {"particle_spark",
                                 {.looping = true,
                                  .ratePerSecond = {80, 100},
                                  .radius = 0.2f,
                                  .spread = 60,
                                  .startSpeed = {0.2f, 0.8f},
                                  .startSize = {0.6f, 1.1f},
                                  .lifetime = {0.3f, 0.6f},
                                  .sizeOverLife = Shrinks,
                                  .colorOverLife = From(0xFFE27A, 0xFF6A24)},
                                 true};

// The wider a building, the more dust, though not in proportion.
constexpr ParticleScaler ByWidth = {.scale_slope_total = 0.33f, .use_modify_parameters = true};

}  // namespace

const std::map<std::string, LayeredEffect, std::less<>>& ParticleEffects() {
    static const std::map<std::string, LayeredEffect, std::less<>> Effects = {
        {"vfx_tile_unlock", {{Wisps}}},
        {"vfx_game_start", {{Dust, Fountain}}},

        // The turns in the life of a building.
        {"building_start", {{Dust, Splinters("particle_chip", 6, 9)}, ByWidth}},
        {"building_progress", {{WorkDust}, ByWidth}},
        {"building_complete", {{Dust, Glitter}, ByWidth}},
        {"building_collapsed", {{Dust, Debris("particle_stone"), Debris("particle_chip")}, ByWidth}},
        {"building_removed", {{Dust}, ByWidth}},

        // What flies where a worker strikes.
        {"labor_builder", {{Splinters("particle_chip", 2, 4)}}},
        {"labor_worker_nr_tree", {{Splinters("particle_chip", 2, 4), Splinters("particle_leaf", 1, 3)}}},
        {"labor_worker_nr_stone", {{Splinters("particle_stone", 3, 5)}}},

        // From the spots of these names, again and again while a building works.
        {"smoke", {{Smoke}}},
        {"sparks", {{Sparks}}},
        {"flame", {{Flame}}},

        // What the weather brings.
        {"vfx_whirl", {{Whirl}}},
        {"vfx_ember_trail", {{FireTrail}}},
        {"vfx_ember_impact", {{Dust, Glitter, Debris("particle_stone")}}},
    };
    return Effects;
}
