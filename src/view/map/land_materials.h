#pragma once

#include <array>

#include "engine/draw/material.h"

// How the land looks, in one place for the day to recolour: scene.Need<LandMaterials>().
struct LandMaterials {
    LandMaterials() {
        ground.castsShadow = water.castsShadow = false;
        ground.order = water.order = 1;     // What stands on them hides much of them.
        guide.order = tileEdge.order = -1;  // Under the fog.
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
