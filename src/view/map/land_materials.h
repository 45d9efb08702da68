#pragma once

#include <array>

#include "engine/draw/material.h"

// The land's materials. DayAndNight changes their colours.
struct LandMaterials {
    LandMaterials() {
        ground.castsShadow = water.castsShadow = false;
        ground.order = water.order = 1;     // Drawn after the things that hide them.
        guide.order = tileEdge.order = -1;  // Drawn before the fog.
        for (Material* scenery : {&ground, &plants}) scenery->Set("_IsScenery", 1.0f);
    }

    Material ground{"ground"};
    Material water{"water"};
    Material plants{"plants"};
    Material guide{"flat", Blend::Mixed};
    Material tileEdge{"tile_edge", Blend::Mixed};
    Material fog{"fog", Blend::Mixed};

    static constexpr size_t GrassKindCount = 4;
    std::array<ShaderValues, GrassKindCount> grassKinds;
};
