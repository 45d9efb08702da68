#pragma once

#include <vector>

#include "sim/core/match_setup.h"

// An empty map of 240 x 240 tiles.
struct OpenPlain : MatchSetup {
    static constexpr int Width = 240;

    OpenPlain() {
        const MapPredefine map = {.TerrainList = std::vector(Width * Width, TileType::LAND), .MapWidth = Width};
        predefinedSave = ManuallySaveData{map, MapUnlockPredefine()};
        lesson.enemiesCome = false;  // No waves: benchmarks add their own enemies.
    }
};
