#pragma once

#include <vector>

#include "sim/core/match_setup.h"

// A map of 240 x 240 tiles with nothing on them.
struct OpenPlain : MatchSetup {
    static constexpr int Width = 240;

    OpenPlain() {
        const MapPredefine map = {.TerrainList = std::vector(Width * Width, TileType::LAND), .MapWidth = Width};
        predefinedSave = ManuallySaveData{map, MapUnlockPredefine()};
        lesson.enemiesCome = false;  // No waves: a measure brings its own enemies.
    }
};
